import type { RecognisedText, RecognisedWord, TextFrame } from '@/platform/textRecognition';

import { frameOf, median, middleOf } from './ocrGlyphs';

type Turn = (frame: TextFrame) => TextFrame;

const OVER: Turn = ({ left, top, width, height }) => ({ left: -left - width, top: -top - height, width, height });
const DOWNWARDS: Turn = ({ left, top, width, height }) => ({
  left: top,
  top: -left - width,
  width: height,
  height: width,
});
const UPWARDS: Turn = (frame) => OVER(DOWNWARDS(frame));

/** How a line runs over the picture: 1 to the right or down, -1 to the left or up. */
function runOf(words: readonly RecognisedWord[]): { readonly across: number; readonly down: number } {
  const [first, last] = [words[0]?.frame, words.at(-1)?.frame];
  if (!first || !last) return { across: 0, down: 0 };
  const [across, down] = [last.left - first.left, last.top - first.top];
  return Math.abs(across) >= Math.abs(down)
    ? { across: Math.sign(across), down: 0 }
    : { across: 0, down: Math.sign(down) };
}

/** Phones also read a photo that lies on its side: its words get the places that they have on the paper. */
export function uprightText(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
  const runs = blocks.flatMap(({ lines }) => lines.map(({ elements }) => runOf(elements)));
  const across = runs.reduce((sum, run) => sum + run.across, 0);
  const down = runs.reduce((sum, run) => sum + run.down, 0);
  const isOnSide = Math.abs(down) > Math.abs(across);
  if (!isOnSide && across >= 0) return blocks;
  const turn = !isOnSide ? OVER : down > 0 ? DOWNWARDS : UPWARDS;
  const turned = <Word extends RecognisedWord>(word: Word) => ({ ...word, frame: word.frame && turn(word.frame) });
  return blocks.map(({ lines }) => ({
    lines: lines.map((line) => ({ ...turned(line), elements: line.elements.map(turned) })),
  }));
}

/** In heights of a line: short ones tell no slope. */
const LEAST_LENGTH = 4;
const LEAST_LINES = 3;
/** So little moves no word to another line. */
const LEVEL = 0.015;

/** How far a line sinks for each step to the right. */
function slopeOf(words: readonly RecognisedWord[]): readonly number[] {
  const [first, last] = [words[0]?.frame, words.at(-1)?.frame];
  const across = first && last ? last.left - first.left : 0;
  return first && last && across > LEAST_LENGTH * first.height ? [(middleOf(last) - middleOf(first)) / across] : [];
}

/** A paper that lies a little askew, as one beside another may: its lines are made level, so that amounts stand beside their things. */
export function levelText(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
  const slopes = blocks.flatMap(({ lines }) => lines.flatMap(({ elements }) => slopeOf(elements)));
  const slope = slopes.length < LEAST_LINES ? 0 : median(slopes);
  if (Math.abs(slope) < LEVEL) return blocks;
  const levelled = ({ frame, ...word }: RecognisedWord) => ({
    ...word,
    ...(frame && { frame: { ...frame, top: frame.top - slope * frame.left } }),
  });
  return blocks.map(({ lines }) => ({
    lines: lines.map((line) => {
      const elements = line.elements.map(levelled);
      const frames = elements.flatMap(({ frame }) => frame ?? []);
      return { ...line, elements, ...(frames.length > 0 && { frame: frameOf(frames) }) };
    }),
  }));
}
