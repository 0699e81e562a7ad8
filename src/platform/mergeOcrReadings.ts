import type { RecognisedLine, RecognisedWord, TextFrame } from './textRecognition';

/** A recognised word with its place in the picture. `confidence` goes from 0 to 100. */
export interface WordWithConfidence extends RecognisedWord {
  readonly frame: TextFrame;
  readonly confidence: number;
}

export interface LineWithConfidence extends RecognisedLine {
  readonly elements: readonly WordWithConfidence[];
}

/**
 * Follows an amount that was hard to recognise, because something covers it or it is out of focus. Other code sees only
 * a space without width.
 */
export const UNCERTAIN_AMOUNT_MARK = '\uFEFF';
/** Below this confidence, an amount may have lost a digit. */
const CLEAR = 78;
const NEARLY_AS_SURE = 10;
/** Also the end of "309, 000/=". */
const AMOUNT = /\d,\d{3}\b(?!,\d)|^\d{3}\/?=$/;

/** In "TZ5290,000.00", the 5 is a misread S of "TZS": no group of thousands has four digits. */
const LETTER_AS_DIGIT = /^[a-z]{2}\d(?=\d{3},)/i;

function digitsOf(text: string): string {
  return text.replace(LETTER_AS_DIGIT, '').replace(/\D/g, '');
}

/** Below this confidence, a word that only one reading has is ignored. */
const SURE = 60;
/**
 * Overlap of two words, as a share of their area. Above the first value they touch, above the second they are the same
 * word.
 */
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

/** Compares with the smaller frame, because a shadow can enlarge the frame of the same digits. */
function isMostlyOn(one: TextFrame, other: TextFrame): boolean {
  return sharedArea(one, other) > SAME * Math.min(areaOf(one), areaOf(other));
}

export function isAmountWord({ text }: WordWithConfidence): boolean {
  return AMOUNT.test(text);
}

/** Whether another reading has the same digits or letters at this place. */
export function hasMatchingWord(others: readonly WordWithConfidence[], { text, frame }: WordWithConfidence): boolean {
  const same = digitsOf(text) ? digitsOf : (each: string) => each;
  return others.some((other) => same(other.text) === same(text) && isMostlyOn(other.frame, frame));
}

function asOneWord(one: WordWithConfidence, next: WordWithConfidence): WordWithConfidence {
  const [{ left, top, height }, end] = [one.frame, next.frame.left + next.frame.width];
  return {
    text: one.text + next.text,
    confidence: Math.min(one.confidence, next.confidence),
    frame: { left, top: Math.min(top, next.frame.top), width: end - left, height: Math.max(height, next.frame.height) },
  };
}

/** Joins amounts that were recognised in two parts, such as "3,900," and "000.00". */
export function joinSplitAmounts(words: readonly WordWithConfidence[]): readonly WordWithConfidence[] {
  const whole: WordWithConfidence[] = [];
  for (const word of words) {
    const last = whole.at(-1);
    const isRest = last && /\d,$/.test(last.text) && /^\d{3}(?!\d)/.test(word.text);
    if (isRest) whole.splice(-1, 1, asOneWord(last, word));
    else whole.push(word);
  }
  return whole;
}

const DAY = /^\d{1,2}([/.-])\d{1,2}\1(?:20)?\d\d$/;

/** If a reading has only the end of a date, such as "26", takes the whole date from another reading. */
function withWholeDay(word: WordWithConfidence, others: readonly WordWithConfidence[]): WordWithConfidence {
  const isWhole = ({ text, confidence, frame }: WordWithConfidence) =>
    text !== word.text &&
    text.endsWith(word.text) &&
    DAY.test(text) &&
    confidence > CLEAR &&
    sharedArea(frame, word.frame) > SAME * areaOf(word.frame);
  return others.find(isWhole) ?? word;
}

/**
 * Combines several readings of a picture, and takes each word from the one with the highest confidence. Words that the
 * first reading has missed become lines of their own. `isCutOff` tells whether a fold or the paper's edge may hide the
 * end of a word.
 */
export function mergeOcrReadings(
  seen: readonly LineWithConfidence[],
  others: readonly WordWithConfidence[],
  isCutOff: (place: TextFrame) => boolean = () => false,
): readonly RecognisedLine[] {
  const first = seen.map((line) => ({ ...line, elements: line.elements.map((word) => withWholeDay(word, others)) }));
  const all = [...first.flatMap(({ elements }) => elements), ...others];
  // Doubtful: the confidence is low, no other reading agrees, or one is about as sure of different digits.
  const isDoubtful = ({ text, frame, confidence }: WordWithConfidence) => {
    const isOwn = (other: WordWithConfidence) => digitsOf(other.text) === digitsOf(text);
    const own = all.filter((other) => isOwn(other) && isMostlyOn(other.frame, frame));
    const different = all.filter((other) => !isOwn(other) && areSame(other.frame, frame));
    const isDisputed = different.some((other) => other.confidence > confidence - NEARLY_AS_SURE);
    return isDisputed || own.length < 2 || confidence < CLEAR;
  };
  const textOf = (word: WordWithConfidence) =>
    isAmountWord(word) && (isDoubtful(word) || isCutOff(word.frame)) ? word.text + UNCERTAIN_AMOUNT_MARK : word.text;
  const surest = (word: WordWithConfidence) =>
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
