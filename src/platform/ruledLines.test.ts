import { eraseRuledLines } from './ruledLines';

it('takes the lines of a table off a picture, and leaves its letters and the edge of the paper', () => {
  const [width, height, paper, ink] = [200, 150, 200, 40];
  const data = new Uint8ClampedArray(4 * width * height).fill(paper);
  const draw = (left: number, top: number, across: number, down: number) => {
    for (let y = top; y < top + down; y += 1) data.fill(ink, 4 * (y * width + left), 4 * (y * width + left + across));
  };
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  // A table of two cells with a letter in one, and the desk below the paper
  for (const y of [10, 60]) draw(10, y, 160, 2);
  for (const x of [10, 90, 168]) draw(x, 10, 2, 52);
  draw(40, 30, 4, 16);
  draw(0, 110, width, 40);
  eraseRuledLines({ data, width, height });
  expect([at(50, 10), at(50, 61), at(90, 30)].every((line) => line > 150)).toBe(true);
  expect([at(41, 35), at(100, 112)]).toEqual([ink, ink]);
});
