/*
 * Checks that looksFirst tells a wish to put off the whole file from an order that leaves out one
 * line or books some.
 */
import { looksFirst } from './looksFirst';

// "Usipost" behind "angalia faili hili" holds for the file, while "usiziweke" behind "tumerudisha"
// refers back to the batteries.
test.each([
  ['naomba uiangalie kwanza usipost bado', true],
  ["check it first, don't post anything yet", true],
  ['usiweke kitu bado', true],
  ["kilimo collections, 26 to 29 dec. don't post yet, i need to explain some lines", true],
  ['mistari mingine haieleweki nitakuambia ni nini', true],
  ['weka zote, nitakuambia kesho', false],
  ['usiweke bado, ya 2.2m ni ya Ziwa', false],
  ['hebu angalia faili hili, usipost', true],
  // They leave out a line.
  ['betri zote mbili tumerudisha, usiziweke', false],
  ['usiweke ya cheki bado', false],
  ['usipost mafuta', false],
])('"%s" only puts the whole file off: %s', (words, isSo) => {
  expect(looksFirst(words)).toBe(isSo);
});
