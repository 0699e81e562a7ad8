import { UNREADABLE, withoutWrittenOver } from './writtenOver';

const [PAPER, INK, HEIGHT] = [230, 40, 20];

/** A word, of which each digit has ink in so many of its rows. Its "1" is narrower than others. */
function seen(text: string, rowsOf: (digit: string, at: number) => number) {
  let left = 0;
  const signs = [...text].map((sign) => {
    const width = { ',': 5, 1: 7 }[sign] ?? 12;
    left += width;
    return { text: sign, frame: { left: left - width, top: 0, width, height: HEIGHT } };
  });
  const data = new Uint8ClampedArray(4 * left * HEIGHT).fill(PAPER);
  for (const [at, { text: sign, frame }] of signs.entries()) {
    for (let y = 0; y < (sign === ',' ? 2 : rowsOf(sign, at)); y += 1) {
      data.fill(INK, 4 * (y * left + frame.left), 4 * (y * left + frame.left + frame.width));
    }
  }
  return [
    { text, signs, frame: { left: 0, top: 0, width: left, height: HEIGHT } },
    { data, width: left, height: HEIGHT },
  ] as const;
}

it.each([
  [
    'no digit that was written over another one',
    '90,000',
    (_: string, at: number) => (at === 0 ? 9 : 6),
    `${UNREADABLE}0,000`,
  ],
  ['none in the middle', '127,350', (_: string, at: number) => (at === 5 ? 9 : 5), `127,3${UNREADABLE}0`],
  ['a clean amount', '118,500', (digit: string) => (digit === '8' ? 7 : 6), '118,500'],
  ['a blurred one, of which no digit is like another', '90,000', (_: string, at: number) => 9 - at, '90,000'],
])('reads %s', (_, amount, rowsOf, read) => {
  expect(withoutWrittenOver(...seen(amount, rowsOf))).toBe(read);
});
