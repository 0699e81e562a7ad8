import { findPeriodRanges, type PeriodRange } from '../language/periodRanges';

/** Announces a correction, as in "sorry" and "I meant". */
const SIGN = `(?:hapana|sorry|samahani|i mean|i meant|(?:nili|na)maanisha|au tuseme|nimekosea|nilikosea)`;
const AFTER_PAUSE = `(?:${SIGN}|yaani|no|actually)`;
const TAKES_BACK = new RegExp(
  String.raw`(?:\s*(?:\.{2,}|…|[,.]\s|\s[–-]\s)\s*${AFTER_PAUSE}|\s+${SIGN})\b[\s,.]*(?:${AFTER_PAUSE}\b[\s,.]*)*(?:(?:ni|it's)\s+)?`,
  'i',
);
const PLATE = /\bt\s?\d{3}(?:\s?[a-z]{3}\b)?/gi;
const OF = /^(?:[ywzl]a|kwa|of|for|in|at|to|from)\s/i;
/**
 * The beginning of a verb. In "tunamiliki... yaani tunasimamia" (we own, I mean, we manage), the second verb replaces
 * the first.
 */
const DEED = /^(?:ni|tu|u|a|wa|i|zi|li|ya)(?:na|me|li)(?=[a-z]{3})/i;
const MOST_BETWEEN = 4;

interface Place {
  readonly from: number;
  readonly to: number;
}

const platesIn = (words: string): readonly Place[] =>
  [...words.matchAll(PLATE)].map(({ 0: plate, index }) => ({ from: index, to: index + plate.length }));
const inOrder = (places: readonly PeriodRange[]) => [...places].sort((a, b) => a.from - b.from);

/** Puts the correction in place of the last plate, period or phrase of the same kind. Null if there is none. */
function corrected(before: string, right: string): string | null {
  const start = OF.exec(right)?.[0].length ?? 0;
  for (const placesIn of [platesIn, (words: string) => inOrder(findPeriodRanges(words))]) {
    const [now] = placesIn(right);
    const old = placesIn(before).at(-1);
    if (!now || !old || (now.from !== 0 && now.from !== start)) continue;
    const anew = right.slice(now.from, now.to);
    return `${before.slice(0, old.from)}${anew}${before.slice(old.to)}${right.slice(now.to)}`;
  }
  const [first = ''] = right.split(/\s/, 1);
  const words = before.split(' ');
  const at = OF.test(right) ? words.findLastIndex((word) => word.toLowerCase() === first.toLowerCase()) : -1;
  if (at >= 0 && words.length - at <= MOST_BETWEEN) return [...words.slice(0, at), right].join(' ');
  const deed = DEED.exec(first)?.[0].toLowerCase();
  return deed && words.at(-1)?.toLowerCase().startsWith(deed) ? [...words.slice(0, -1), right].join(' ') : null;
}

/**
 * Applies corrections within a message: "gharama za T 203... sorry T 202 DMW" becomes "gharama za T 202 DMW" (costs of
 * T 202 DMW).
 */
export function applyQuestionCorrection(words: string): string {
  const sign = TAKES_BACK.exec(words);
  if (!sign?.index) return words;
  return corrected(words.slice(0, sign.index), words.slice(sign.index + sign[0].length)) ?? words;
}

const BETWEEN = new RegExp(String.raw`^[\s,.…–-]*(?:${SIGN}\b[\s,.]*)+(?:ni\s+)?(?:[ywzl]a\s+|of\s+|kwa\s+)?$`, 'i');

/** True if the words between two names take back the first, as in "Twiga, sorry, Pwani Clearing". */
export const isCorrectionBetweenNames = (between: string): boolean => BETWEEN.test(between);
