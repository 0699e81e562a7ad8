import type { RecognisedLine, RecognisedWord, TextFrame } from './textRecognition';

/** A word with its place, and from 0 to 100 how sure the reader is of it. */
export interface SeenWord extends RecognisedWord {
  readonly frame: TextFrame;
  readonly confidence: number;
}

/** Below it, a word that only one reading has is none. */
const SURE = 60;
const MOST_COVERED = 0.2;

function areaOf({ width, height }: TextFrame): number {
  return width * height;
}

function covers(one: TextFrame, other: TextFrame): boolean {
  const width = Math.min(one.left + one.width, other.left + other.width) - Math.max(one.left, other.left);
  const height = Math.min(one.top + one.height, other.top + other.height) - Math.max(one.top, other.top);
  return width > 0 && height > 0 && width * height > MOST_COVERED * Math.min(areaOf(one), areaOf(other));
}

/** The words that another reading of the same picture has where the first saw nothing, each as a line of its own. */
export function unseenWords(first: readonly RecognisedLine[], others: readonly SeenWord[]): readonly RecognisedLine[] {
  const known = first.flatMap(({ elements }) => elements.flatMap(({ frame }) => frame ?? []));
  return others
    .filter(({ text, confidence, frame }) => {
      return confidence >= SURE && /[a-z\d]/i.test(text) && !known.some((place) => covers(place, frame));
    })
    .map((word) => ({ text: word.text, frame: word.frame, elements: [word] }));
}
