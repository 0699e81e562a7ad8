/*
 * Checks that a line told to repeat another one's receipt becomes an order to skip the later line.
 */
import { withSameLeftOut } from './sameLine';

const lines = [900, 400, 700, 400].map((amount, at) => ({ line: at + 1, amount, words: '', truck: '', day: '' }));

test.each([
  ['mstari 4 ni risiti ile ile ya mstari 2, iweke mara moja tu', 'mstari 4 ruka'],
  ['line 2 and 4 are the same receipt', 'mstari 4 ruka'],
  ['ile ya 400 imeandikwa mara mbili, chukua moja tu', 'mstari 4 ruka'],
  ['mstari 4 ni gari ile ile ya mstari 2', null],
  ['mstari 3 ni sawa na mstari 2', null],
  ['mstari 2 na 4 ziko sawa', null],
  ['mstari 4 ni sawa na mstari 2?', null],
])('"%s" orders %s', (words, order) => {
  // Null stands for words that come back unchanged.
  expect(withSameLeftOut(words, lines)).toBe(order ?? words);
});
