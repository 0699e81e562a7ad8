/*
 * Checks that a message putting off everything matches, while one that names something to leave
 * out, such as "mafuta", doesn't.
 */
import { looksFirst } from './looksFirst';

test.each([
  ['naomba uiangalie kwanza usipost bado', true],
  ["check it first, don't post anything yet", true],
  ['usiweke kitu bado', true],
  // They leave out a line.
  ['usiweke ya cheki bado', false],
  ['usipost mafuta', false],
])('"%s" only puts the whole file off: %s', (words, isSo) => {
  expect(looksFirst(words)).toBe(isSo);
});
