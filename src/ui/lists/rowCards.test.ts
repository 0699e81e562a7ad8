import { assignCardsToRows } from './rowCards';

const pageOf = (keys: string) => [...keys].map((key, card) => ({ key, card, isSpare: key === '-' }));

it.each([
  ['a jump', 'abc', 'xyz', undefined, [0, 1, 2]],
  ['a step down', 'abc', 'bcd', undefined, [1, 2, 0]],
  ['a step up, which must not move the rows that stay', 'bcd', 'abc', undefined, [3, 0, 1]],
  ['a row that is gone with the focus in it', 'abc', 'acd', 'b', [0, 2, 3]],
  ['a letter that left cards without a row', 'a--', 'axyz', undefined, [0, 1, 2, 3]],
])('deals cards after %s', (_what, before, now, focused, cards) => {
  expect([...assignCardsToRows(pageOf(before), [...now], focused).values()]).toEqual(cards);
});
