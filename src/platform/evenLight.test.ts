import { evenLight } from './evenLight';

it('makes faint ink black and its paper white, in the light and in the shade', async () => {
  const [width, height] = [200, 120];
  const data = new Uint8ClampedArray(4 * width * height);
  // It gets darker to the right; the ink is a fifth darker than its paper.
  const isInk = (x: number, y: number) => y % 40 < 12 && x % 10 < 3;
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const paper = 220 - x / 2;
      const at = 4 * (y * width + x);
      data.fill(isInk(x, y) ? 0.8 * paper : paper, at, at + 3);
    }
  }
  await evenLight({ data, width, height });
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  for (const x of [40, 160]) {
    expect(at(x + 1, 45)).toBeLessThan(60);
    expect(at(x + 6, 60)).toBeGreaterThan(200);
  }
});
