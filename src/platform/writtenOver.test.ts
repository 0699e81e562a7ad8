import { withoutWrittenOver } from './writtenOver';

const [PAPER, INK, DIGIT, HEIGHT] = [230, 40, 12, 20];

/** A word of digits and commas, of which each digit has ink in so many of its rows. */
function pixelsOf(text: string, rowsOf: (digit: string, at: number) => number) {
  const columns = [...text].flatMap((sign, at) =>
    Array.from({ length: sign === ',' ? DIGIT / 2 : DIGIT }, () => (sign === ',' ? 2 : rowsOf(sign, at))),
  );
  const data = new Uint8ClampedArray(4 * columns.length * HEIGHT).fill(PAPER);
  for (const [x, rows] of columns.entries()) {
    for (let y = 0; y < rows; y += 1) data.fill(INK, 4 * (y * columns.length + x), 4 * (y * columns.length + x + 1));
  }
  return { data, width: columns.length, height: HEIGHT };
}

it.each([
  ['no digit that was written over another one', '90,000', (_: string, at: number) => (at === 0 ? 12 : 6), '#0,000'],
  ['a clean amount', '85,000', (digit: string) => (digit === '8' ? 7 : 6), '85,000'],
  ['a blurred one, of which no zero is like another', '90,000', (_: string, at: number) => 12 - 2 * at, '90,000'],
])('reads %s', (_, amount, rowsOf, read) => {
  expect(withoutWrittenOver(amount, pixelsOf(amount, rowsOf))).toBe(read);
});
