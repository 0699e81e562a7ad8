import type { RecognisedLine, RecognisedText, RecognisedWord, TextFrame } from '@/platform/textRecognition';

import { median, mergeFrames } from './ocrGlyphs';

type Blocks = RecognisedText['blocks'];
type Placed = RecognisedWord & { readonly frame: TextFrame };

function isPlaced(word: RecognisedWord): word is Placed {
  return word.frame !== undefined;
}

/** In line heights. Narrower gaps also occur between the words of one document. */
const NARROWEST = 1.5;

/** Vertical gaps without any word, the widest first. Another document may begin to the right of each. */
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
    {
      text: words.map(({ text }) => text).join(' '),
      frame: mergeFrames(words.map(({ frame }) => frame)),
      elements: words,
    },
  ];
}

/** With a smaller share of the words, one side is only a column of figures. */
const LEAST_SHARE = 0.25;

/**
 * OCR reads two documents side by side as one with long lines. Separates them if `isPaper` recognises both sides.
 */
export function splitSideBySideDocuments(blocks: Blocks, isPaper: (blocks: Blocks) => boolean): readonly Blocks[] {
  const lines = blocks.flatMap((block) => block.lines).map(({ elements }) => elements.filter(isPlaced));
  for (const gutter of guttersOf(lines.flat())) {
    const side = (isLeft: boolean): Blocks => [
      { lines: lines.flatMap((words) => lineOf(words.filter(({ frame }) => frame.left < gutter === isLeft))) },
    ];
    const share = lines.flat().filter(({ frame }) => frame.left < gutter).length / lines.flat().length;
    if (Math.min(share, 1 - share) < LEAST_SHARE) continue;
    const [left, right] = [side(true), side(false)];
    if (isPaper(left) && isPaper(right))
      return [left, right].flatMap((half) => splitSideBySideDocuments(half, isPaper));
  }
  return [blocks];
}
