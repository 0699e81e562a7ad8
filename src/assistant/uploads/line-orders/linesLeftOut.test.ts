/*
 * Checks which lines of an open list leftOutIn takes out of a message in Swahili or English, and
 * what question it hands back besides. One fixed list of eight lines serves all cases. The order
 * may name its line itself, or refer back to one that an earlier clause spoke of, as "muache"
 * does.
 */
import { leftOutIn } from './linesLeftOut';

const line = (number: number, words: string, amount: number, day: string, truck = '') => ({
  ...{ line: number, words, amount, day, truck },
});
const LINES = [
  line(1, 'Deogratias Maro posho', 70_000, '2026-12-27', 'T 457 DRK'),
  line(2, 'Rashid Fungo posho', 90_000, '2026-12-28', 'T 619 DKW'),
  line(3, 'tyre patch', 25_000, '2026-12-29', 'T 726 DLK'),
  line(4, '4 tyres 12.00 R20 STORE', 2_600_000, '2026-12-29'),
  line(5, 'SWIFT HANDLING', 20, '2026-12-15'),
  line(6, 'SWIFT HANDLING', 20, '2026-12-17'),
  line(7, 'KARANGA OILS FREIGHT CHARGE', 750, '2026-12-14'),
  line(8, 'kodi ya nyumba bado', 600_000, '2026-12-14'),
];

// "70,000 na 25,000" is split at "na", and each half fits one line, which gives 1 and 3 without a
// plural word. "Zote nne" is cut out beforehand, as a bare "zote" would void the order.
test.each([
  ['tairi 4 za store ziache, mzigo haujafika', [4]],
  ['hizo tairi nne za store bado', [4]],
  ['na ile ya T 619 DKW toa kwanza, hiyo gari haikuwa na safari jana. nawapigia', [2]],
  ['2.6m iache, nitaiangalia kwenye statement yao', [4]],
  ['ile charge ya 20 ya tarehe 2026-12-15 leave it first, naibishania na bank', [5]],
  ['muache Deogratias, nitamuuliza nani alimlipa', [1]],
  ['Deogratias hana safari mbona? muache nje kwanza nimuulize Baraka', [1]],
  ['why was Deogratias paid? leave him out for now', [1]],
  ['petty cash Tunduma ina ngapi? ile ya Rashid usiweke', [2]],
  ['subiri, posho ya Rashid nani aliidhinisha? itoe kwanza', [2]],
  ['the patch came from our own store, drop that line', [3]],
  ['70,000 na 25,000 iache kwanza', [1, 3]],
  ['patch iache, hatujalipa bado', [3]],
  ['posho ya Deogratias na 90,000 ni zake binafsi, hizo acha', [1, 2]],
  ['leave the 25,000 patch, bank hawajasema ni ya nani', [3]],
  ['those swift ones, leave them out', [5, 6]],
  ['tairi zote nne za store tumerudisha, usiziweke', [4]],
  ['hold back the patch for now, Godfrey will send the receipt', [3]],
  // Two have it, or none.
  ['ile ya 20 iache kwanza', undefined],
  ['ile ya 30 ya tarehe 2026-12-15 iache', undefined],
  ['toa 120,000 petty cash Dar', undefined],
  ['toa 70,000 petty cash, maelezo posho', undefined],
  // Something else is said, too.
  ['wait the patch was for the store', undefined],
  ['ya Rashid iache kama ilivyo', undefined],
  ['leave the 90,000 of Rashid as it is', undefined],
  ['Deogratias hana safari mbona? iache kama ilivyo', undefined],
  ['patch ni 52,000 sio 25,000? hapana acha, posho iko sahihi', undefined],
  ['ya Rashid iache, ya Deogratias ni 50,000', undefined],
  ['ya Rashid iache, zingine weka', undefined],
  ['ya Rashid iache, swift itoe', undefined],
  ['weka zote isipokuwa ya Rashid', undefined],
  ['swift ya tarehe 2026-12-15 ni sawa', undefined],
])('"%s" leaves out lines %j', (words, lines) => {
  // A refused message gives null, which the optional chaining turns into the undefined of the
  // table.
  expect(leftOutIn(words, LINES)?.lines).toEqual(lines);
});

// An empty string also proves that the order was found, since a refusal would give undefined here.
// A clause that asks is not checked for other lines, so it may name Kopa.
test('what is asked beside it is no reason', () => {
  const asked = (words: string) => leftOutIn(words, LINES)?.question;
  expect(asked('ya Rashid iache, bank hawajasema ni ya nani')).toBe('');
  expect(asked('ya Rashid iache, namuuliza. Kopa wanadaiwa ngapi?')).toBe('Kopa wanadaiwa ngapi?');
});
