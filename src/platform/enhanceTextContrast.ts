import { createLocalAverage, getPixelBrightness, type Pixels } from './createLocalAverage';
import { createSlicePause } from './pauseForTaps';

/** Radius in pixels for the brightness around a pixel. A line of text is less high. */
const REACH = 32;
/** A bar with a small title is only a few letters high, so half the radius is tried too. */
const REACHES_ON_BAR = [REACH, REACH / 2];
/** Noise darkens the paper by less than this share of its brightness. */
const GRAIN = 0.12;
/** Share of the dark pixels that are only edges of letters. Darker ones become fully black. */
const RIMS = 0.8;
const TONES = 255;
/** On a dark bar, letters cover less than the first share of the area, and are brighter by more than the second. */
const [MOST_LETTERS, BRIGHTER] = [0.42, 0.35];

/**
 * Cleans up a picture as a copier does: paper becomes white, even in a shadow, and faint ink black. With `isOnDark`,
 * only the bright letters on dark bars and screens remain, also in black.
 */
export async function enhanceTextContrast(picture: Pixels, isOnDark = false): Promise<void> {
  const { data, width, height } = picture;
  const pause = createSlicePause();
  const eachPixel = async (work: (at: number) => void) => {
    for (let row = 0; row < height; row += 1) {
      await pause();
      for (let at = row * width; at < (row + 1) * width; at += 1) work(at);
    }
  };
  const brightness = (at: number) => getPixelBrightness(data, 4 * at);
  const around = await createLocalAverage(picture, brightness, pause);
  const isPaper = new Uint8Array(width * height);
  await eachPixel((at) => {
    if (brightness(at) >= around(at, REACH)) isPaper[at] = 1;
  });
  const paper = await createLocalAverage(picture, (at) => isPaper[at] ?? 0, pause);
  const lightOfPaper = await createLocalAverage(picture, (at) => (isPaper[at] ? brightness(at) : 0), pause);

  const depthOnPaper = (at: number) => 1 - (brightness(at) * paper(at, REACH)) / (lightOfPaper(at, REACH) || 1);
  const depthWithin = (at: number, reach: number) => {
    const letters = paper(at, reach);
    if (letters > MOST_LETTERS) return 0;
    const bar = (around(at, reach) - lightOfPaper(at, reach)) / (1 - letters);
    const depth = 1 - bar / (brightness(at) || 1);
    return depth > BRIGHTER ? depth : 0;
  };
  const depthOnBar = (at: number) => Math.max(...REACHES_ON_BAR.map((reach) => depthWithin(at, reach)));
  const depthAt = isOnDark ? depthOnBar : depthOnPaper;
  /** How much each pixel differs from its background. */
  const depths = new Uint8ClampedArray(width * height);
  const counts = new Uint32Array(TONES + 1);
  await eachPixel((at) => {
    const depth = Math.max(0, depthAt(at));
    depths[at] = TONES * depth;
    if (depth > GRAIN) counts[depths[at] ?? 0] = (counts[depths[at] ?? 0] ?? 0) + 1;
  });
  let [black, rest] = [TONES, (1 - RIMS) * counts.reduce((sum, count) => sum + count, 0)];
  for (; black > 1 && rest > 0; black -= 1) rest -= counts[black] ?? 0;
  await eachPixel((at) => {
    data.fill(TONES * (1 - (depths[at] ?? 0) / black), 4 * at, 4 * at + 3);
  });
}
