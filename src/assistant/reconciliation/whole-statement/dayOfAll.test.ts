/*
 * Checks which messages give one day to all lines, and which only choose lines or say more and so
 * give null.
 */
import { dayOfAll } from './dayOfAll';

// "Jana" and a bare 29 are resolved against this day.
beforeAll(() => jest.useFakeTimers({ now: new Date('2026-12-29T12:00:00Z') }));

test.each([
  ['tarehe weka 29 zote, ndo siku hela iliingia benki', '2026-12-29'],
  ['all of them came in on the 28th', '2026-12-28'],
  ['zote ni za jana', '2026-12-28'],
  // These choose lines, or say more.
  ['post zote za tarehe 28', null],
  ['weka zote leo', null],
  ['zote tarehe 28, ya Saidi 27', null],
  ['zote ziliingia tarehe 28 isipokuwa ya Saidi', null],
])('"%s" says of all lines that they are of %s', (words, day) => {
  expect(dayOfAll(words)).toBe(day);
});
