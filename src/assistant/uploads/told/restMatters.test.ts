/*
 * Checks that leftover words decide by themselves, with no facts given, whether a cost may change.
 */
import { restMatters } from './restMatters';

test.each([
  ['brake service was free', true],
  ['labour walitusamehe', true],
  ['ilikuwa ya gari lingine', true],
  ['fundi alichelewa sana', false],
])('"%s" may change what a line costs: %s', (rest, isSo) => {
  expect(restMatters({ facts: [], rest }, true)).toBe(isSo);
});
