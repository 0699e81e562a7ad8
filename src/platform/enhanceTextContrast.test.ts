import { enhanceTextContrast } from './enhanceTextContrast';

it('makes faint ink black and its paper white, in the light and in the shade', async () => {
  const [width, height] = [200, 120];
  const data = new Uint8ClampedArray(4 * width * height);
  // The paper gets darker to the right. The ink is a fifth darker than the paper.
  const isInk = (x: number, y: number) => y % 40 < 12 && x % 10 < 3;
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const paper = 220 - x / 2;
      const at = 4 * (y * width + x);
      data.fill(isInk(x, y) ? 0.8 * paper : paper, at, at + 3);
    }
  }
  await enhanceTextContrast({ data, width, height });
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  for (const x of [40, 160]) {
    expect(at(x + 1, 45)).toBeLessThan(60);
    expect(at(x + 6, 60)).toBeGreaterThan(200);
  }
});

it('leaves only the bright letters of a dark bar, in black', async () => {
  const [width, height] = [240, 240];
  const data = new Uint8ClampedArray(4 * width * height);
  // Above, bright letters on a dark bar. Below, dark letters on bright paper.
  const isLetter = (x: number, y: number) => y % 120 > 50 && y % 120 < 70 && x % 12 < 3;
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const at = 4 * (y * width + x);
      data.fill(isLetter(x, y) === y < 120 ? 230 : 40, at, at + 3);
    }
  }
  await enhanceTextContrast({ data, width, height }, true);
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  expect([at(121, 60), at(127, 60), at(121, 180), at(127, 180)]).toEqual([0, 255, 255, 255]);
});

it('sees the letters of a bar that is hardly higher than they are', async () => {
  const [width, height] = [240, 120];
  const data = new Uint8ClampedArray(4 * width * height);
  const isLetter = (x: number, y: number) => y >= 50 && y < 70 && x % 12 < 3;
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const at = 4 * (y * width + x);
      const isBar = y >= 40 && y < 80;
      data.fill(isBar && !isLetter(x, y) ? 40 : 230, at, at + 3);
    }
  }
  await enhanceTextContrast({ data, width, height }, true);
  const at = (x: number, y: number) => data[4 * (y * width + x)] ?? 0;
  expect(at(121, 60)).toBeLessThan(60);
  expect([at(127, 60), at(121, 20)]).toEqual([255, 255]);
});
