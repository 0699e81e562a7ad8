/*
 * Checks two readings of a message about waiting lines: an order to leave one out that follows a
 * question, and a question about which lines remain. The first answers with line numbers, the
 * second with yes or no.
 */
import { asksWhatIsLeft } from '@/assistant/uploads/questions/whatIsLeft';
import { leftOutBesideQuestion } from './leftOutBeside';

const LINES = [
  { line: 1, words: 'Deogratias Maro posho', amount: 70_000, day: '2026-12-27', truck: 'T 457 DRK' },
  { line: 2, words: 'Rashid Fungo posho', amount: 90_000, day: '2026-12-28', truck: 'T 619 DKW' },
  { line: 3, words: 'tairi kiraka', amount: 25_000, day: '2026-12-29', truck: 'T 726 DLK' },
];

test.each([
  ['Deogratias hana safari mbona? muache nje kwanza nimuulize Baraka', [1]],
  ['why was Deogratias paid? leave him out for now', [1]],
  ['petty cash Tunduma ina ngapi? ile ya Rashid usiweke', [2]],
  ['subiri, posho ya Rashid nani aliidhinisha? itoe kwanza', [2]],
  ['Deogratias hana safari mbona? iache kama ilivyo', undefined],
  ['tairi ni 52,000 sio 25,000? hapana acha, posho iko sahihi', undefined],
  ['muache Deogratias, nitamuuliza nani alimlipa', undefined],
])('"%s" leaves out lines %j beside its question', (words, lines) => {
  expect(leftOutBesideQuestion(words, LINES)?.lines).toEqual(lines);
});

test.each([
  ['ipi imebaki nje?', true],
  ['which ones are still open?', true],
  ['nini kimebaki', true],
  ['kuna yoyote nyingine ya kuweka kutoka kwenye hii file?', true],
  ['post chochote? au hamna', true],
  ['anything else to book from this list?', true],
  ['HL-0359 imebaki ngapi?', false],
  ['how much is left?', false],
  ['kuna nyingine ya Kopa ya kuweka?', false],
])('"%s" asks which lines are left: %s', (words, isAsked) => {
  expect(asksWhatIsLeft(words)).toBe(isAsked);
});
