import type { RecognisedLine, RecognisedText, RecognisedWord, TextFrame } from '@/platform/textRecognition';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { frameOf, median, middleOf } from './ocrGlyphs';
import { levelText } from './uprightText';

type Blocks = RecognisedText['blocks'];
type Placed = RecognisedWord & { readonly frame: TextFrame };

function isPlaced(word: RecognisedWord): word is Placed {
  return word.frame !== undefined;
}

/** In heights of a line: narrower gaps stand between the words of one paper, too. */
const NARROWEST = 1.5;

/** Readers make a word of so many letters out of a shadow between two papers. */
const SPECK = 2;

/** In heights of a line, for each letter: what is wider was seen in the edge of a paper, and is no word. */
const WIDEST_LETTER = 2;

const isWord = ({ text, frame }: Placed) =>
  text.length > SPECK && frame.width <= text.length * frame.height * WIDEST_LETTER;

/** Where a picture has no word from side to side, or from top to bottom, the widest place first: behind each of these another paper may begin. */
function guttersOf(words: readonly Placed[], [start, size]: readonly ['left', 'width'] | readonly ['top', 'height']) {
  const height = median(words.map(({ frame }) => frame.height));
  const whole = words.filter(isWord);
  const sorted = whole.map(({ frame }) => frame).sort((a, b) => a[start] - b[start]);
  let end = Number.POSITIVE_INFINITY;
  const gutters: { readonly from: number; readonly width: number }[] = [];
  for (const frame of sorted) {
    if (frame[start] - end > NARROWEST * height) gutters.push({ from: end, width: frame[start] - end });
    end = Math.max(Number.isFinite(end) ? end : 0, frame[start] + frame[size]);
  }
  return gutters.sort((a, b) => b.width - a.width).map(({ from }) => from);
}

function lineOf(words: readonly Placed[]): readonly RecognisedLine[] {
  if (words.length === 0) return [];
  return [
    { text: words.map(({ text }) => text).join(' '), frame: frameOf(words.map(({ frame }) => frame)), elements: words },
  ];
}

const LEAST_ALIKE = 5;
const MOSTLY = 0.6;

const wordsOf = (blocks: Blocks) =>
  new Set(blocks.flatMap(({ lines }) => lines.flatMap(({ text }) => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [])));

/** "Invoice, clearance, agency fee, total payable", on both sides: no single paper says all of it twice. */
function sayTheSame(left: Blocks, right: Blocks): boolean {
  const [one, other] = [wordsOf(left), wordsOf(right)];
  const both = [...one].filter((word) => other.has(word)).length;
  return both >= LEAST_ALIKE && both >= Math.max(one.size, other.size) * MOSTLY;
}

const placedIn = (blocks: Blocks) =>
  blocks.flatMap(({ lines }) => lines.flatMap(({ elements }) => elements)).filter(isPlaced);

/** In heights of a line: so far from each other stand no two words of one. */
const OFF_LINE = 0.3;
const LEAST_ROWS = 4;
const LEAST_OFF = 0.35;

/** Columns of one paper share its lines; the lines of another paper run between them. */
function runBetween(left: Blocks, right: Blocks): boolean {
  const [one, other] = [left, right].map((side) => placedIn(side).map(({ frame }) => frame));
  return [
    [one, other],
    [other, one],
  ].every(([some = [], others = []]) => {
    const { top, height } = frameOf(others);
    const beside = some.filter((frame) => middleOf(frame) > top && middleOf(frame) < top + height);
    const off = beside.filter((frame) =>
      others.every((each) => Math.abs(middleOf(each) - middleOf(frame)) > OFF_LINE * frame.height),
    );
    return beside.length >= LEAST_ROWS && off.length >= beside.length * LEAST_OFF;
  });
}

const hasDay = (blocks: Blocks) => blocks.some(({ lines }) => lines.some(({ text }) => text.match(DAY_IN_LINE)));

/** A column of figures has fewer of the words. */
const LEAST_SHARE = 0.25;

/** What stands on both sides of a place, or above and below it. */
function sidesOf(blocks: Blocks, gutter: number, start: 'left' | 'top' = 'left'): readonly [Blocks, Blocks] {
  const lines = blocks.flatMap((block) => block.lines).map(({ elements }) => elements.filter(isPlaced));
  const side = (isLeft: boolean): Blocks => [
    { lines: lines.flatMap((words) => lineOf(words.filter(({ frame }) => frame[start] < gutter === isLeft))) },
  ];
  return [side(true), side(false)];
}

/**
 * Readers take two papers that lie beside each other for one with long lines. Gives the lines of each, from left to
 * right, as long as `arePapers` knows what stands on both sides; for a single paper, all of them. What only `isPart` of a
 * picture may be a form's table: there, each paper has a day, too.
 */
export function papersBeside(
  blocks: Blocks,
  arePapers: (left: Blocks, right: Blocks) => boolean,
  isPart = false,
): readonly Blocks[] {
  const words = placedIn(blocks);
  for (const gutter of guttersOf(words, ['left', 'width'])) {
    const share = words.filter(({ frame }) => frame.left < gutter).length / words.length;
    if (Math.min(share, 1 - share) < LEAST_SHARE) continue;
    const [left, right] = sidesOf(blocks, gutter);
    const areDated = hasDay(left) && hasDay(right);
    const areApart = () => areDated && runBetween(...sidesOf(levelText(blocks), gutter));
    if (isPart ? areDated && arePapers(left, right) : arePapers(left, right) || sayTheSame(left, right) || areApart())
      return [left, right].flatMap((half) => papersBeside(half, arePapers, isPart));
  }
  // A third paper may lie above two, or below them.
  const [across] = guttersOf(words, ['top', 'height']);
  if (across === undefined) return [blocks];
  const parts = sidesOf(blocks, across, 'top').map((part) => papersBeside(part, arePapers, true));
  return parts.some(({ length }) => length > 1) ? parts.flat() : [blocks];
}
