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

/** "TZ5290,000.00": the last letter of a currency, and no digit, where a group would have four. */
const LETTER_AS_DIGIT = /^[a-z]{2}\d(?=\d{3},)/i;

function digitsOf(text: string): string {
  return text.replace(LETTER_AS_DIGIT, '').replace(/\D/g, '');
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

/** Equal digits may have a stroke or a shadow in their frame. */
function isMostlyOn(one: TextFrame, other: TextFrame): boolean {
  return sharedArea(one, other) > SAME * Math.min(areaOf(one), areaOf(other));
}

export function isAmount({ text }: SeenWord): boolean {
  return AMOUNT.test(text);
}

/** Whether another reading has the same digits, or letters, at the same place. */
export function isSeenIn(others: readonly SeenWord[], { text, frame }: SeenWord): boolean {
  const same = digitsOf(text) ? digitsOf : (each: string) => each;
  return others.some((other) => same(other.text) === same(text) && isMostlyOn(other.frame, frame));
}

function asOneWord(one: SeenWord, next: SeenWord): SeenWord {
  const [{ left, top, height }, end] = [one.frame, next.frame.left + next.frame.width];
  return {
    text: one.text + next.text,
    confidence: Math.min(one.confidence, next.confidence),
    frame: { left, top: Math.min(top, next.frame.top), width: end - left, height: Math.max(height, next.frame.height) },
  };
}

/** Readers tear amounts apart: "3,900," and "000.00". */
export function withWholeAmounts(words: readonly SeenWord[]): readonly SeenWord[] {
  const whole: SeenWord[] = [];
  for (const word of words) {
    const last = whole.at(-1);
    const isRest = last && /\d,$/.test(last.text) && /^\d{3}(?!\d)/.test(word.text);
    if (isRest) whole.splice(-1, 1, asOneWord(last, word));
    else whole.push(word);
  }
  return whole;
}

const DAY = /^\d{1,2}([/.-])\d{1,2}\1(?:20)?\d\d$/;

/** Where a reading has only the end of a day, "26", another one may see all of it. */
function withWholeDay(word: SeenWord, others: readonly SeenWord[]): SeenWord {
  const isWhole = ({ text, confidence, frame }: SeenWord) =>
    text !== word.text &&
    text.endsWith(word.text) &&
    DAY.test(text) &&
    confidence > CLEAR &&
    sharedArea(frame, word.frame) > SAME * areaOf(word.frame);
  return others.find(isWhole) ?? word;
}

/**
 * Several readings of a picture as one: each word as the surest one has it, and those that the first has passed over as
 * lines of their own. `isCutOff` tells whether a fold or the edge of the paper may hide the end of a word.
 */
export function joinedReadings(
  seen: readonly SeenLine[],
  others: readonly SeenWord[],
  isCutOff: (place: TextFrame) => boolean = () => false,
): readonly RecognisedLine[] {
  const first = seen.map((line) => ({ ...line, elements: line.elements.map((word) => withWholeDay(word, others)) }));
  const all = [...first.flatMap(({ elements }) => elements), ...others];
  // A reading that is about as sure has other digits, or none has the same ones: they may be wrong.
  const isDoubtful = ({ text, frame, confidence }: SeenWord) => {
    const isOwn = (other: SeenWord) => digitsOf(other.text) === digitsOf(text);
    const own = all.filter((other) => isOwn(other) && isMostlyOn(other.frame, frame));
    const different = all.filter((other) => !isOwn(other) && areSame(other.frame, frame));
    const isDisputed = different.some((other) => other.confidence > confidence - NEARLY_AS_SURE);
    return isDisputed || own.length < 2 || confidence < CLEAR;
  };
  const textOf = (word: SeenWord) =>
    isAmount(word) && (isDoubtful(word) || isCutOff(word.frame)) ? word.text + HARDLY_SEEN : word.text;
  const surest = (word: SeenWord) =>
    others
      .filter(({ frame }) => areSame(frame, word.frame))
      .reduce((best, other) => (other.confidence > best.confidence ? other : best), word);
  const lines = first.map(({ frame, elements }) => {
    const words = elements.map((word) => ({ ...word, text: textOf(surest(word)) }));
    return { text: words.map(({ text }) => text).join(' '), frame, elements: words };
  });
  const known = first.flatMap(({ elements }) => elements.map(({ frame }) => frame));
  const unseen = others.flatMap((word) => {
    const { text, confidence, frame } = word;
    const isCovered = known.some(
      (place) => sharedArea(place, frame) > TOUCHING * Math.min(areaOf(place), areaOf(frame)),
    );
    if (confidence < SURE || !/[a-z\d]/i.test(text) || isCovered) return [];
    known.push(frame);
    return [{ text: textOf(surest(word)), frame, elements: [word] }];
  });
  return [...lines, ...unseen];
}
