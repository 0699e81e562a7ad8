/*
 * Checks that the whole text comes back when it speaks of a file to come, and an empty string when
 * it doesn't.
 */
import { announcementIn } from './announcedFile';

test.each([
  ['Kuna gari tatu hapa, palipoandikwa cash ni petty cash Dar', true],
  ['Rashid kanitumia matumizi yake, nimeyaweka kwenye file', true],
  ['mafuta Tunduma, wiki iliyopita', false],
  ['hapa kuna invoice ngapi?', false],
  ['nimetoa 400,000 hapa petty cash', false],
])('"%s" speaks of a file that comes next: %s', (words, isAnnounced) => {
  expect(announcementIn(words)).toBe(isAnnounced ? words : '');
});
