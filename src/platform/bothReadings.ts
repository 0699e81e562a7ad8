import type { RecognisedLine, RecognisedWord, TextFrame } from './textRecognition';

/** A word with its place, and from 0 to 100 how sure the reader is of it. */
export interface SeenWord extends RecognisedWord {
  readonly frame: TextFrame;
  readonly confidence: number;
}

export interface SeenLine extends RecognisedLine {
  readonly elements: readonly SeenWord[];
}

/**
 * Stands behind an amount that the reader hardly sees: something lies over it, or it is out of focus. To everybody who
 * doesn't ask for it, it is a blank without width.
 */
export const HARDLY_SEEN = '\uFEFF';
/** Below it, an amount may have lost a digit. */
const CLEAR = 78;
const NEARLY_AS_SURE = 10;
/** Also the end of "309, 000/=" */
const AMOUNT = /\d,\d{3}\b(?!,\d)|^\d{3}\/?=$/;

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}

/** Below it, a word that only one reading has is none. */
const SURE = 60;
/** How much of the smaller word the larger one covers: beyond the first they touch, beyond the second they are one. */
const [TOUCHING, SAME] = [0.2, 0.7];

function areaOf({ width, height }: TextFrame): number {
  return width * height;
}

function sharedArea(one: TextFrame, other: TextFrame): number {
  const width = Math.min(one.left + one.width, other.left + other.width) - Math.max(one.left, other.left);
  const height = Math.min(one.top + one.height, other.top + other.height) - Math.max(one.top, other.top);
  return width > 0 && height > 0 ? width * height : 0;
}

function areSame(one: TextFrame, other: TextFrame): boolean {
  return sharedArea(one, other) > SAME * Math.max(areaOf(one), areaOf(other));
}

/**
 * Two readings of a picture as one: each word as the surer one has it, and those that the first has passed over as lines
 * of their own. `isCutOff` tells whether a fold or the edge of the paper may hide the end of a word.
 */
export function joinedReadings(
  first: readonly SeenLine[],
  others: readonly SeenWord[],
  isCutOff: (place: TextFrame) => boolean = () => false,
): readonly RecognisedLine[] {
  // Both readings are about as sure, but of other digits: one of them is wrong.
  const isDisputed = ({ text, frame, confidence }: SeenWord) =>
    [...first.flatMap(({ elements }) => elements), ...others].some(
      (other) =>
        other.confidence > confidence - NEARLY_AS_SURE &&
        areSame(other.frame, frame) &&
        digitsOf(other.text) !== digitsOf(text),
    );
  const textOf = (word: SeenWord) =>
    AMOUNT.test(word.text) && (word.confidence < CLEAR || isDisputed(word) || isCutOff(word.frame))
      ? word.text + HARDLY_SEEN
      : word.text;
  const surest = (word: SeenWord) =>
    others.find(({ frame, confidence }) => confidence > word.confidence && areSame(frame, word.frame)) ?? word;
  const lines = first.map(({ frame, elements }) => {
    const words = elements.map((word) => ({ ...word, text: textOf(surest(word)) }));
    return { text: words.map(({ text }) => text).join(' '), frame, elements: words };
  });
  const known = first.flatMap(({ elements }) => elements.map(({ frame }) => frame));
  const isNew = ({ text, confidence, frame }: SeenWord) => {
    const isCovered = known.some(
      (place) => sharedArea(place, frame) > TOUCHING * Math.min(areaOf(place), areaOf(frame)),
    );
    return confidence >= SURE && /[a-z\d]/i.test(text) && !isCovered;
  };
  const unseen = others.filter(isNew).map((word) => ({ text: textOf(word), frame: word.frame, elements: [word] }));
  return [...lines, ...unseen];
}
