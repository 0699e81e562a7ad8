/*
 * Checks that onlyLineLeftOut gives the number of the one line that an order to leave something
 * fits, and null otherwise.
 */
import { onlyLineLeftOut } from './onlyLineLeft';

const line = (number: number, words: string, amount: number, day: string) => ({
  ...{ line: number, words, amount, day, truck: '' },
});
const LINES = [
  line(2, 'INWARD SWIFT KARANGA OILS FREIGHT CHARGE', 750, '2026-12-14'),
  line(4, 'SWIFT HANDLING', 20, '2026-12-15'),
  line(8, 'SWIFT HANDLING', 20, '2026-12-17'),
];

test.each([
  ['ile charge ya 20 ya tarehe 2026-12-15 leave it first, naibishania na bank', 4],
  ['ya Karanga iache kwanza', 2],
  // Two have it, or none.
  ['ile ya 20 iache kwanza', null],
  ['ile ya 30 ya tarehe 2026-12-15 iache', null],
  ['swift ya tarehe 2026-12-15 ni sawa', null],
])('an order to leave a line is for the only one that has all it names: %s', (said, left) => {
  expect(onlyLineLeftOut(said, LINES)).toBe(left);
});
