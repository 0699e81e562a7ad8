import { boxMeans, brightnessAt, type Pixels } from './boxMeans';
import { pauses } from './giveWay';
import type { TextFrame } from './textRecognition';

/** In pixels around each one: its own brightness, without the grain of the picture, and that of the paper there. */
const [OWN, PAPER] = [1, 16];
/** Ink is darker than what is around it by such a share. */
const INK = 0.85;
/** In pixels: what is longer than the letters of a word that touch each other is a line, if it is thin as well. */
const LONGEST_LETTERS = 90;
const THICKEST_LINE = 10;
/** How much of its frame a table without its words fills. */
const MOST_FILLED = 0.16;
/** How many of its pixels have others on all sides: the edge of a paper is thicker. */
const MOST_INNER = 0.75;
/** In pixels: smaller pieces are grain and dots. */
const LEAST_LETTER = 20;

interface Point {
  readonly x: number;
  readonly y: number;
}

const [NEW, SEEN] = [1, 2];

/** Takes the lines of tables, boxes and forms off a picture: readers see no words between them. Gives the feet of its letters. */
export async function eraseRuledLines(picture: Pixels): Promise<readonly Point[]> {
  const { data, width, height } = picture;
  const pause = pauses();
  const brightness = await boxMeans(picture, (at) => brightnessAt(data, 4 * at), pause);
  const ink = new Uint8Array(width * height);
  for (let row = 0; row < height; row += 1) {
    await pause();
    for (let at = row * width; at < (row + 1) * width; at += 1) {
      if (brightness(at, OWN) < INK * brightness(at, PAPER)) ink[at] = NEW;
    }
  }
  const isInner = (at: number) => [at - 1, at + 1, at - width, at + width].every((next) => ink[next]);

  /** All ink that touches the one at this place. */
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
    // The first place is in the highest row.
    const [across, down] = [right - left + 1, Math.floor(bottom / width) - Math.floor(start / width) + 1];
    const isThin = Math.min(across, down) < THICKEST_LINE || piece.length < MOST_FILLED * across * down;
    if (Math.max(across, down) < LONGEST_LETTERS) feet.push({ x: (left + right) / 2, y: Math.floor(bottom / width) });
    else if (isThin && piece.filter(isInner).length < MOST_INNER * piece.length) {
      for (const at of piece) data.fill(1.05 * brightness(at, PAPER), 4 * at, 4 * at + 3);
    }
  }
  return feet;
}

/** In degrees. */
const [MOST_TILT, STEP] = [20, 0.25];
/** In pixels. */
const ROW = 4;

/** Each letter stands in line with others: of a few that don't, nobody can tell how they are tilted. */
const CLEARLY = 1.2;

/** How well the feet of letters stand in rows that are tilted so. */
function fitOf(feet: readonly Point[], tilt: number): number {
  const [sine, cosine] = [Math.sin((tilt * Math.PI) / 180), Math.cos((tilt * Math.PI) / 180)];
  const rows = new Map<number, number>();
  for (const { x, y } of feet) {
    const row = Math.round((y * cosine - x * sine) / ROW);
    rows.set(row, (rows.get(row) ?? 0) + 1);
  }
  return [...rows.values()].reduce((sum, count) => sum + count * count, 0);
}

/** By how many degrees the lines of a text fall to the right; 0 where that isn't clear. */
export function tiltOf(feet: readonly Point[]): number {
  let best = { tilt: 0, fit: CLEARLY * fitOf(feet, 0) };
  for (let tilt = -MOST_TILT; tilt <= MOST_TILT; tilt += STEP) {
    const fit = fitOf(feet, tilt);
    if (fit > best.fit) best = { tilt, fit };
  }
  return best.tilt;
}

/** In heights of a word: how far behind it the paper is looked at. The margin of a paper is wider. */
const [NEAR, FAR] = [0.25, 0.65];
/** Another sheet, a fold or the desk is so much darker or brighter than the paper. */
const OTHER_PAPER = 0.2;
/** The next word is of letters, too, but not all that stands there. */
const NEARLY_ALL = 0.9;

function sortedBrightness({ data }: Pixels): readonly number[] {
  return Array.from({ length: data.length / 4 }, (_, at) => brightnessAt(data, 4 * at)).sort((a, b) => a - b);
}

/** Of letters and their ground, each has its tenth at least. */
const TONES = [0.1, 0.9];

/** Whether another ground begins right behind a word: there, it may go on unseen. */
export function isCutOff(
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
