import { boxMeans, brightnessAt, type Pixels } from './boxMeans';
import { pauses } from './giveWay';

/** In pixels around each one: wider than a line of letters is high. */
const REACH = 32;
/** A bar with a small title is no higher than a few letters: farther away, white paper begins. */
const REACHES_ON_BAR = [REACH, REACH / 2];
/** In shares of the paper's brightness: the grain of a picture is less dark. */
const GRAIN = 0.12;
/** Of all that is darker: the rest are the hearts of the letters. */
const RIMS = 0.8;
const TONES = 255;
/** On a dark bar, bright letters take less of the room, and are brighter by more than such a share. */
const [MOST_LETTERS, BRIGHTER] = [0.42, 0.35];

/**
 * Makes a picture what a copier gives: its paper white, whatever lies in the shade, and its ink black, however faint. With
 * `isOnDark`, only the bright letters of dark bars and screens are left of it, in black as well.
 */
export async function evenLight(picture: Pixels, isOnDark = false): Promise<void> {
  const { data, width, height } = picture;
  const pause = pauses();
  const eachPixel = async (work: (at: number) => void) => {
    for (let row = 0; row < height; row += 1) {
      await pause();
      for (let at = row * width; at < (row + 1) * width; at += 1) work(at);
    }
  };
  const brightness = (at: number) => brightnessAt(data, 4 * at);
  const around = await boxMeans(picture, brightness, pause);
  const isPaper = new Uint8Array(width * height);
  await eachPixel((at) => {
    if (brightness(at) >= around(at, REACH)) isPaper[at] = 1;
  });
  const paper = await boxMeans(picture, (at) => isPaper[at] ?? 0, pause);
  const lightOfPaper = await boxMeans(picture, (at) => (isPaper[at] ? brightness(at) : 0), pause);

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
  /** How much each pixel differs from its ground. */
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
