/*
 * Checks both answers of leavesItBe, which needs a clause that leaves things be and lets the
 * others only give a reason.
 */
import { leavesItBe } from './leavesItBe';

test.each([
  ...[
    'basi iache kwanza, nitaongea na boss',
    'ok usiweke chochote, nilitaka kujua tu',
    'sawa basi usiingize mara mbili',
  ],
  ...['basi niachie nimuulize Grace kwanza', "ok don't book it twice", 'leave it for now, I will ask Halima'],
  ...['iache', 'usiandike tena', 'sawa, usirekodi kitu, nitacheki na benki'],
])('"%s" wants nothing done', (words) => {
  expect(leavesItBe(words)).toBe(true);
});

// A digit or "?" is refused before clauses are split; "nitaongea na boss" fails because a reason
// alone leaves nothing.
test.each([
  ...['iache T 103 DQC', 'usiweke kwenye repair', 'nitaongea na boss', 'iache, lipa HL-0382', 'usiweke za Kopa'],
  ...['acha niweke', 'usiingize mara mbili?', 'leave the parking out', 'iache, nitalipa petty cash'],
])('"%s" says something else', (words) => {
  expect(leavesItBe(words)).toBe(false);
});
