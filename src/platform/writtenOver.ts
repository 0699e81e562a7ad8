import { brightnessAt, type Pixels } from './boxMeans';
import type { TextFrame } from './textRecognition';

/** A letter or a digit of a word, with its place on the same picture */
export interface SeenSign {
  readonly text: string;
  readonly frame: TextFrame;
}

/** Stands for a digit that nobody can read. */
export const UNREADABLE = '\uFFFD';

/** How much ink a digit takes beside a zero. Of a "1", each typeface has another share. */
const INK_OF: Readonly<Record<string, number>> = {
  ...{ 0: 1, 2: 0.86, 3: 0.9, 4: 0.88, 5: 0.9, 6: 1.05, 7: 0.8, 8: 1.1, 9: 1.05 },
};
/** The grain of a picture differs so much from its ground. */
const GRAIN = 12;
/** Digits of a blurred or crooked amount differ by more. */
const ALIKE = 0.25;
/** Two digits on top of each other have so much more ink than one, and so has a spot that covers some. */
const TWICE_WRITTEN = 1.42;
/** Fewer can't tell which of them is like the others. */
const LEAST_DIGITS = 3;

const middleOf = (sorted: readonly number[]) => sorted[Math.floor(sorted.length / 2)] ?? 0;
const upwards = (numbers: readonly number[]) => numbers.toSorted((one, other) => one - other);

/** How much ink each sign has, in whatever colours. Readers give a zero among others too wide a frame: its neighbours end it. */
function inksOf(signs: readonly SeenSign[], { data, width, height }: Pixels, { left, top }: TextFrame) {
  const brightness = Array.from({ length: width * height }, (_, at) => brightnessAt(data, 4 * at));
  const ground = middleOf(upwards(brightness));
  const ink = brightness.map((each) => Math.max(0, Math.abs(each - ground) - GRAIN));
  return signs.map(({ frame }, at) => {
    const [before, behind] = [signs[at - 1]?.frame, signs[at + 1]?.frame];
    const end = frame.left + frame.width;
    const start = before && before.left + before.width < end ? before.left + before.width : frame.left;
    const [from, to] = [
      Math.max(frame.left, start),
      behind && behind.left > frame.left ? Math.min(end, behind.left) : end,
    ];
    const isOwn = (place: number) => {
      const [x, y] = [left + (place % width), top + Math.floor(place / width)];
      return x >= from && x < to && y >= frame.top && y < frame.top + frame.height;
    };
    return ink.reduce((sum, each, place) => (isOwn(place) ? sum + each : sum), 0);
  });
}

/**
 * An amount without a digit that was written over another one, or lies under a spot: readers see one of the two, and are sure of
 * it. The others tell how much ink a digit takes there. `pixels` are those of its frame.
 */
export function withoutWrittenOver(
  { text, frame, signs = [] }: SeenSign & { readonly signs?: readonly SeenSign[] },
  pixels: Pixels,
): string {
  const inks = inksOf(signs, pixels, frame).flatMap((ink, at) => {
    const digit = signs[at]?.text ?? '';
    return /^\d$/.test(digit) ? ink / (INK_OF[digit] ?? Number.POSITIVE_INFINITY) : [];
  });
  const known = upwards(inks.filter((ink) => ink > 0));
  const [usual, most = 0] = [middleOf(known), known.at(-1)];
  const areAlike = known.slice(0, -1).every((ink) => Math.abs(ink - usual) < ALIKE * usual);
  if (known.length < LEAST_DIGITS || !areAlike || most < TWICE_WRITTEN * usual) return text;
  let place = 0;
  return text.replace(/\d/g, (digit) => (inks[place++] === most ? UNREADABLE : digit));
}
