import { eraseRuledLines, isWordCutOff, measureTextTilt } from './eraseRuledLines';

it('takes the lines of a table off a picture, and leaves its letters and the edge of the paper', async () => {
  const [width, height, paper, ink] = [300, 250, 200, 40];
  const data = new Uint8ClampedArray(4 * width * height).fill(paper);
  const draw = (left: number, top: number, across: number, down: number) => {
    for (let y = top; y < top + down; y += 1) data.fill(ink, 4 * (y * width + left), 4 * (y * width + left + across));
  };
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  // A table with two cells and a letter in one of them, and the dark desk below the paper
  for (const y of [10, 160]) draw(10, y, 260, 2);
  for (const x of [10, 140, 268]) draw(x, 10, 2, 152);
  draw(40, 30, 4, 16);
  draw(0, 200, width, 50);
  await eraseRuledLines({ data, width, height });
  expect([at(50, 10), at(50, 161), at(140, 30)]).not.toContain(ink);
  expect([at(41, 35), at(100, 202)]).toEqual([ink, ink]);
});

it('tells from the feet of the letters how far a text is tilted', () => {
  const slope = Math.tan((7 * Math.PI) / 180);
  const feet = [0, 60, 120].flatMap((line) =>
    Array.from({ length: 30 }, (_, place) => ({ x: 20 * place, y: line + 20 * place * slope })),
  );
  expect(measureTextTilt(feet)).toBeCloseTo(7, 0);
  expect(measureTextTilt(feet.slice(0, 1))).toBe(0);
});

it('tells where a fold begins right behind a word', () => {
  const [paper, ink, fold] = [230, 40, 140];
  // A word of vertical strokes, 20 pixels wide, with `ground` to its right
  const tonesOf = (ground: number) => (x: number) => (x >= 20 ? ground : x % 4 < 2 ? ink : paper);
  const isCut = (ground: number) =>
    isWordCutOff(
      (left, _, width, height) => ({
        data: Uint8ClampedArray.from({ length: 4 * width * height }, (_each, at) =>
          tonesOf(ground)(left + (Math.floor(at / 4) % width)),
        ),
        width,
        height,
      }),
      { left: 0, top: 0, width: 20, height: 10 },
    );
  expect([paper, fold].map(isCut)).toEqual([false, true]);
});
