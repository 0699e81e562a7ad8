import type { RecognisedText, RecognisedWord, TextFrame } from '@/platform/textRecognition';

type Turn = (frame: TextFrame) => TextFrame;

const OVER: Turn = ({ left, top, width, height }) => ({ left: -left - width, top: -top - height, width, height });
const DOWNWARDS: Turn = ({ left, top, width, height }) => ({
  left: top,
  top: -left - width,
  width: height,
  height: width,
});
const UPWARDS: Turn = (frame) => OVER(DOWNWARDS(frame));

/** The direction of a line in the picture: 1 is to the right or down, -1 to the left or up. */
function runOf(words: readonly RecognisedWord[]): { readonly across: number; readonly down: number } {
  const [first, last] = [words[0]?.frame, words.at(-1)?.frame];
  if (!first || !last) return { across: 0, down: 0 };
  const [across, down] = [last.left - first.left, last.top - first.top];
  return Math.abs(across) >= Math.abs(down)
    ? { across: Math.sign(across), down: 0 }
    : { across: 0, down: Math.sign(down) };
}

/** Phones can read the text of a photo that lies on its side. Turns the positions of the words upright. */
export function rotateTextUpright(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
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
