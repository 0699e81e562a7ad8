/*
 * Lays out a column of words with one amount below it, to check that an amount too wide for its
 * letters is marked.
 */
import { UNREADABLE } from '@/platform/writtenOver';
import { withLostDigits } from './lostDigits';

const WORDS =
  'TRUCK YARD TICKET 115-2047 28/12/2026 17:44 PLATE T315DXS ENTRY 27/12 09:10 PARKING TOTAL CASH THANK'.split(' ');

/** Each letter of a till is ten pixels wide, but for those of `wide`. */
function read(amount: string, room: number, wide = 10) {
  const words = [...WORDS, amount].map((text, row) => ({
    text,
    frame: {
      left: 0,
      top: row * 30,
      height: 20,
      width: (text === amount ? room : text.length) * (row % 2 ? wide : 10),
    },
  }));
  const [block] = withLostDigits([{ lines: words.map((word) => ({ ...word, elements: [word] })) }]);
  return block?.lines.at(-1)?.text;
}

it('knows by its width an amount that has lost a digit, where all letters are equally wide', () => {
  // Five characters in 60 pixels leave room for a sixth at 10 each; 50 pixels leave none, and
  // mixed letter widths prove nothing.
  expect(read('1,000', 6)).toBe(`1${UNREADABLE},000`);
  expect(read('1,000', 5)).toBe('1,000');
  expect(read('1,000', 6, 13)).toBe('1,000');
});
