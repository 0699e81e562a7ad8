/*
 * Checks that an ordinal is counted among the lines sharing the named words, and stays as typed
 * where nothing was named.
 */
import { withPlaceAmongNamed } from './placeAmongNamed';

const line = (number: number, words: string) => ({ line: number, words, kind: null, amount: 1000 * number, day: '' });
const LINES = [line(1, 'Parking'), line(2, 'Repair'), line(3, 'Escort Kassim'), line(4, 'Escort Kassim')];

test.each([
  ['the second escort for Kassim is a copy, drop it', 'mstari 4 is a copy, drop it'],
  ['escort ilikuwa moja tu, ya pili itoe', 'escort ilikuwa moja tu, mstari 4 itoe'],
  ['the second one is wrong', 'the second one is wrong'],
])('a place is one among those that are named: "%s"', (said, numbered) => {
  expect(withPlaceAmongNamed(said, LINES as never)).toBe(numbered);
});
