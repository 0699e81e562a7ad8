import type { RecognisedLine, RecognisedText, RecognisedWord, TextFrame } from '@/platform/textRecognition';

import { frameOf, median } from './ocrGlyphs';

type Blocks = RecognisedText['blocks'];
type Placed = RecognisedWord & { readonly frame: TextFrame };

function isPlaced(word: RecognisedWord): word is Placed {
  return word.frame !== undefined;
}

/** In heights of a line: narrower gaps stand between the words of one paper, too. */
const NARROWEST = 1.5;

/** Where a picture has no word from top to bottom, the widest place first: right of each of these another paper may begin. */
function guttersOf(words: readonly Placed[]): readonly number[] {
  const height = median(words.map(({ frame }) => frame.height));
  const sorted = words.map(({ frame }) => frame).sort((a, b) => a.left - b.left);
  let end = Number.POSITIVE_INFINITY;
  const gutters: { readonly from: number; readonly width: number }[] = [];
  for (const { left, width } of sorted) {
    if (left - end > NARROWEST * height) gutters.push({ from: end, width: left - end });
    end = Math.max(Number.isFinite(end) ? end : 0, left + width);
  }
  return gutters.sort((a, b) => b.width - a.width).map(({ from }) => from);
}

function lineOf(words: readonly Placed[]): readonly RecognisedLine[] {
  if (words.length === 0) return [];
  return [
    { text: words.map(({ text }) => text).join(' '), frame: frameOf(words.map(({ frame }) => frame)), elements: words },
  ];
}

/** A column of figures has fewer of the words. */
const LEAST_SHARE = 0.25;

/**
 * Readers take two papers that lie beside each other for one with long lines. Gives the lines of each, from left to
 * right, as long as `isPaper` knows what stands on both sides; for a single paper, all of them.
 */
export function papersBeside(blocks: Blocks, isPaper: (blocks: Blocks) => boolean): readonly Blocks[] {
  const lines = blocks.flatMap((block) => block.lines).map(({ elements }) => elements.filter(isPlaced));
  for (const gutter of guttersOf(lines.flat())) {
    const side = (isLeft: boolean): Blocks => [
      { lines: lines.flatMap((words) => lineOf(words.filter(({ frame }) => frame.left < gutter === isLeft))) },
    ];
    const share = lines.flat().filter(({ frame }) => frame.left < gutter).length / lines.flat().length;
    if (Math.min(share, 1 - share) < LEAST_SHARE) continue;
    const [left, right] = [side(true), side(false)];
    if (isPaper(left) && isPaper(right)) return [left, right].flatMap((half) => papersBeside(half, isPaper));
  }
  return [blocks];
}
