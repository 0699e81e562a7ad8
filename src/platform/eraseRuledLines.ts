import { createLocalAverage, getPixelBrightness, type Pixels } from './createLocalAverage';
import { createSlicePause } from './pauseForTaps';
import type { TextFrame } from './textRecognition';

/**
 * Radius in pixels for a mean brightness: that of a pixel without the picture's noise, and that of the paper around it.
 */
const [OWN, PAPER] = [1, 16];
/** Ink is darker than this share of the paper's brightness. */
const INK = 0.85;
/**
 * In pixels. Touching letters are shorter than the first value. Longer ink is a line if it is thinner than the second.
 */
const LONGEST_LETTERS = 90;
const THICKEST_LINE = 10;
/** The lines of an empty table cover less than this share of its area. */
const MOST_FILLED = 0.16;
/** Less than this share of a line's pixels have ink on all four sides. The edge of the paper has more. */
const MOST_INNER = 0.75;
/** In pixels. Smaller pieces of ink are noise and dots. */
const LEAST_LETTER = 20;

interface Point {
  readonly x: number;
  readonly y: number;
}

const [NEW, SEEN] = [1, 2];

/**
 * Erases the lines of tables, boxes and forms, because text recognition finds no words between them. Returns the lower
 * end of each letter.
 */
export async function eraseRuledLines(picture: Pixels): Promise<readonly Point[]> {
  const { data, width, height } = picture;
  const pause = createSlicePause();
  const brightness = await createLocalAverage(picture, (at) => getPixelBrightness(data, 4 * at), pause);
  const ink = new Uint8Array(width * height);
  for (let row = 0; row < height; row += 1) {
    await pause();
    for (let at = row * width; at < (row + 1) * width; at += 1) {
      if (brightness(at, OWN) < INK * brightness(at, PAPER)) ink[at] = NEW;
    }
  }
  const isInner = (at: number) => [at - 1, at + 1, at - width, at + width].every((next) => ink[next]);

  function pieceAt(start: number): readonly number[] {
    const piece = [start];
    ink[start] = SEEN;
    for (const at of piece) {
      for (const row of [at - width, at, at + width]) {
        for (const next of [row - 1, row, row + 1]) {
          const isBeside = Math.abs((next % width) - (at % width)) <= 1;
          if (ink[next] !== NEW || !isBeside) continue;
          ink[next] = SEEN;
          piece.push(next);
        }
      }
    }
    return piece;
  }

  const feet: Point[] = [];
  for (const start of ink.keys()) {
    const piece = ink[start] === NEW ? pieceAt(start) : [];
    if (piece.length < LEAST_LETTER) continue;
    await pause();
    let [left, right, bottom] = [width, 0, 0];
    for (const at of piece) {
      [left, right, bottom] = [Math.min(left, at % width), Math.max(right, at % width), Math.max(bottom, at)];
    }
    // `start` is always in the highest row of its piece.
    const [across, down] = [right - left + 1, Math.floor(bottom / width) - Math.floor(start / width) + 1];
    const isThin = Math.min(across, down) < THICKEST_LINE || piece.length < MOST_FILLED * across * down;
    if (Math.max(across, down) < LONGEST_LETTERS) feet.push({ x: (left + right) / 2, y: Math.floor(bottom / width) });
    else if (isThin && piece.filter(isInner).length < MOST_INNER * piece.length) {
      for (const at of piece) data.fill(1.05 * brightness(at, PAPER), 4 * at, 4 * at + 3);
    }
  }
  return feet;
}

/** In degrees: the largest tilt, and the step from one to the next. */
const [MOST_TILT, STEP] = [20, 0.25];
/** Height of a row in pixels. */
const ROW = 4;

/** A tilt must fit this much better than level rows do. A few scattered letters fit every tilt equally well. */
const CLEARLY = 1.2;

/** How well the lower ends of the letters line up in rows with this tilt. */
function fitOf(feet: readonly Point[], tilt: number): number {
  const [sine, cosine] = [Math.sin((tilt * Math.PI) / 180), Math.cos((tilt * Math.PI) / 180)];
  const rows = new Map<number, number>();
  for (const { x, y } of feet) {
    const row = Math.round((y * cosine - x * sine) / ROW);
    rows.set(row, (rows.get(row) ?? 0) + 1);
  }
  return [...rows.values()].reduce((sum, count) => sum + count * count, 0);
}

/** By how many degrees the lines of a text fall to the right. 0 if that isn't clear. */
export function measureTextTilt(feet: readonly Point[]): number {
  let best = { tilt: 0, fit: CLEARLY * fitOf(feet, 0) };
  for (let tilt = -MOST_TILT; tilt <= MOST_TILT; tilt += STEP) {
    const fit = fitOf(feet, tilt);
    if (fit > best.fit) best = { tilt, fit };
  }
  return best.tilt;
}

/** Where to look for the paper behind a word, in heights of the word. The margin of a paper is wider than this. */
const [NEAR, FAR] = [0.25, 0.65];
/** The desk, a fold or another sheet differs from the paper's brightness by at least this share. */
const OTHER_PAPER = 0.2;
/** At least this share of the place behind the word must differ. Otherwise it may be the next word. */
const NEARLY_ALL = 0.9;

function sortedBrightness({ data }: Pixels): readonly number[] {
  return Array.from({ length: data.length / 4 }, (_, at) => getPixelBrightness(data, 4 * at)).sort((a, b) => a - b);
}

/** Letters and paper each cover at least a tenth of a word, so these percentiles show their brightness. */
const TONES = [0.1, 0.9];

/** Whether the paper ends right behind a word, or something covers it there and may hide the rest. */
export function isWordCutOff(
  pixelsAt: (left: number, top: number, width: number, height: number) => Pixels,
  { left, top, width, height }: TextFrame,
): boolean {
  const own = sortedBrightness(pixelsAt(left, top, width, height));
  const tones = TONES.map((share) => own[Math.floor(share * own.length)] ?? 0);
  const least = OTHER_PAPER * Math.max(...tones);
  const isOther = (tone: number) => tones.every((each) => Math.abs(each - tone) > least);
  const start = Math.round(left + width + NEAR * height);
  const behind = sortedBrightness(pixelsAt(start, top, Math.round((FAR - NEAR) * height), height));
  return behind.filter(isOther).length >= NEARLY_ALL * behind.length;
}
