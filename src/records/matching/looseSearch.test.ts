/*
 * Checks how a search text is split into terms, and how those are found in a row's text.
 */
import { createLooseSearchTest, matchesLooseSearch, parseMultiSearchTerms } from './looseSearch';

it('finds a text whatever the blanks and the letter case', () => {
  const found = ['t123', ' t 123 abc ', '', '123 456'].map((query) => matchesLooseSearch('T 123 ABC', query));
  expect(found).toEqual([true, true, true, false]);
  // Only blanks are ignored. Hyphens stay, so "t123" isn't part of "t-123-abc".
  expect(matchesLooseSearch('T-123-ABC', 't123')).toBe(false);
});

// Blanks separate terms only if the option is on and the whole text consists of numbers.
it.each([
  ['a | b ;; c', false, ['a', 'b', 'c']],
  ['123 456', false, ['123 456']],
  ['123  456', true, ['123', '456']],
  ['123 abc', true, ['123 abc']],
  [' , ', true, []],
])('splits %j into its terms', (text, spaceSeparatedNumericTerms, terms) => {
  expect(parseMultiSearchTerms(text, { spaceSeparatedNumericTerms })).toEqual(terms);
});

it('matches any of several terms, and everything without one', () => {
  const rows = ['T 123 ABC', 'T 456 ABC', 'T 789 ABC'];
  expect(rows.filter(createLooseSearchTest('t123, 456'))).toEqual(rows.slice(0, 2));
  expect(rows.filter(createLooseSearchTest(' '))).toEqual(rows);
});
