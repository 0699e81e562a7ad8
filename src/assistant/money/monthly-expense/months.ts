import { businessDay } from '@/core/time/businessTime';

import { collapseWhitespace } from '../../language/phrases';
import { MONTH_COUNT_PATTERNS, MONTH_NAME_PATTERNS } from '../../reading/readReplyDate';

const NUMBERED = /\b(?:month|mwezi)\s*(?:wa\s+)?[:-]?\s*(1[0-2]|[1-9])\b/i;
/** As in "mwezi wa tano" (the fifth month, May). */
const COUNTED = MONTH_COUNT_PATTERNS.map((count) => new RegExp(`\\bmwezi\\s+wa\\s+${count}\\b`, 'i'));
const LAST = /\b(?:mwezi (?:uliopita|uliyopita|(?:wa )?jana)|last month)\b/i;
const NEXT = /\b(?:mwezi (?:ujao|unaokuja)|next month)\b/i;
const THIS = /\b(?:kwa )?(?:mwezi huu|this month)\b/i;
/** Short forms count, too. If a text names several months, the earliest in the year is used. */
const NAMES = MONTH_NAME_PATTERNS.map(
  // "May" is no month in "may I have …".
  (names) => new RegExp(`\\b(?:for\\s+|ya\\s+|wa\\s+)?(?:${names})\\b(?!(?<=\\bmay) (?:i|we|you)\\b)`, 'i'),
);

/** The month that a reply names, from 1 to 12. */
export function readMonthNumber(words: string): number | null {
  const numbered = NUMBERED.exec(words)?.[1];
  if (numbered) return Number(numbered);
  if (THIS.test(words)) return Number(businessDay().slice(5, 7));
  if (LAST.test(words)) return ((Number(businessDay().slice(5, 7)) + 10) % 12) + 1;
  if (NEXT.test(words)) return (Number(businessDay().slice(5, 7)) % 12) + 1;
  const named = [COUNTED, NAMES].map((months) => months.findIndex((name) => name.test(words))).find((at) => at >= 0);
  return named === undefined ? null : named + 1;
}

/** All months that a text names: "Sept na Oct" (September and October). */
export function readAllMonthNumbers(words: string): readonly number[] {
  const named = NAMES.flatMap((name, at) => (name.test(words) ? at + 1 : []));
  const only = readMonthNumber(words);
  return named.length > 1 || only === null ? named : [only];
}

const EACH_MONTH = new RegExp(
  [NUMBERED, LAST, NEXT, THIS, ...COUNTED, ...NAMES].map(({ source }) => source).join('|'),
  'gi',
);

export function findMonthRanges(
  words: string,
): readonly { readonly month: number; readonly from: number; readonly to: number }[] {
  return [...words.matchAll(EACH_MONTH)].map(({ 0: text, index }) => ({
    month: readMonthNumber(text) ?? 0,
    from: index,
    to: index + text.length,
  }));
}

export function removeMonth(words: string): string {
  const cleared = words.replace(NUMBERED, ' ; ').replace(LAST, ' ; ').replace(NEXT, ' ; ').replace(THIS, ' ; ');
  return collapseWhitespace([...COUNTED, ...NAMES].reduce((left, name) => left.replace(name, ' '), cleared));
}
