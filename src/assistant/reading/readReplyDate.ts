import { joinPatternLines } from '@/core/text/joinPatternLines';
import { memoizeByText } from '@/core/text/memoizeByText';
import { businessDay, padTwoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { collapseWhitespace } from '../language/phrases';

export { isValidDate } from '@/core/time/calendarDays';

export const MONTH_NAME_PATTERNS = [
  ...['jan(?:uary|uari)?', 'feb(?:ruary|ruari)?', 'mar(?:ch)?|machi', 'apr(?:il|ili)?', 'may|mei', 'june?|juni'],
  ...['july?|julai', 'aug(?:ust)?|agosti', 'sep(?:t|tember|temba)?', 'oct(?:ober)?|okt(?:oba)?'],
  ...['nov(?:ember|emba)?', 'dec(?:ember)?|d[ei]s(?:emba)?'],
];
export const ANY_MONTH_PATTERN = MONTH_NAME_PATTERNS.join('|');

const DAYS_AGO: Readonly<Record<string, number>> = {
  leo: 0,
  today: 0,
  jana: 1,
  yesterday: 1,
  juzi: 2,
  'day before yesterday': 2,
  kesho: -1,
  tomorrow: -1,
  keshokutwa: -2,
};
/** Words that name a day relative to today. */
export const RELATIVE_DAY_WORDS = Object.keys(DAYS_AGO);
/** "Mwaka jana", "mwezi wa jana" and "wiki jana" are last year, last month and last week, not yesterday. */
const RELATIVE_DAY = String.raw`(?:${RELATIVE_DAY_WORDS.join('|')})\b(?<!\b(?:mwaka|mwezi|wiki)\s+(?:[wy]a\s+)?jana)`;

const WRITTEN = /\b20\d\d-\d\d-\d\d\b/;
const DAY_FIRST = /\b(\d{1,2})[/.-](\d{1,2})[/.-](20\d\d|\d\d)\b/;
const TH = '(?:st|nd|rd|th)';
/** Matches "1st October", "15 ya Oktoba" and "October 15th", but not "May 500000". */
const WITH_MONTH =
  String.raw`(?<![\d.,])\d{1,2}${TH}?\s+(?:(?:of|ya|wa)\s+)?(?:${ANY_MONTH_PATTERN})\b(?:\s+20\d\d\b)?` +
  String.raw`|\b(?:${ANY_MONTH_PATTERN})\s+(?:the\s+)?\d{1,2}(?:${TH}\b|\b(?![\d./]|,\d|\s\d{3}\b|\s*(?:m|k|milioni|million|laki|elfu)\b))(?:,?\s+20\d\d\b)?`;
/** Matches "mwezi uliopita" (last month) or "of this month" after a day. */
const THIS_OR_LAST_MONTH = String.raw`\s+(?:(?:ya\s+)?mwezi\s+(?:huu|uliopita|(?:wa\s+)?jana)|(?:of\s+)?(?:this|last)\s+month)`;
/** Matches "mwaka jana" (last year) after a day. */
const OF_LAST_YEAR = String.raw`\s+(?:(?:ya|of)\s+)?(?:mwaka\s+(?:uliopita|(?:wa\s+)?jana)|last\s+year)\b`;
/** Matches "the 17th" and "the 17th of last month". */
const THE_DAY = String.raw`\bthe\s+\d{1,2}${TH}(?:${THIS_OR_LAST_MONTH})?\b`;
/** Matches the day in "tarehe 18" (the 18th), "tarehe 18/5" and "tarehe 18 mwezi uliopita" (the 18th of last month). */
const ONLY_DAY = joinPatternLines`
  (?<=\b(?:tarehe|date)\s+(?:(?:ni|iwe)\s+)?)
  \d{1,2}(?:(?:/|\s+mwezi\s+(?:wa\s+)?)\d{1,2}|${THIS_OR_LAST_MONTH})?\b(?![,./-]\d)
`;
/** Matches the day in "on 18/5", but nothing in "on 12 tyres". */
const ON_DAY = String.raw`(?<=\bon\s+)\d{1,2}/\d{1,2}\b(?![,./-]\d)`;
/** Matches "18/10", unless it's an invoice, truck or trip number. "1/2" and "3/4" are fractions. */
const DAY_OF_MONTH =
  String.raw`(?<![\w.,/-]|\b(?:invoice|ankara|namba|number|no|ref|lori|truck|safari|trip)\s+)(?!1/[2-4]\b|[23]/[34]\b)` +
  String.raw`(?:0?[1-9]|[12]\d|3[01])/(?:0?[1-9]|1[0-2])\b(?![.,/-]\w)`;
/** Names of the weekdays, starting with Sunday. */
const WEEKDAYS = [
  ...['jumapili|jpili|sunday', 'jumatatu|jtatu|j3|monday', 'jumanne|jnne|j4|tuesday', 'jumatano|jtano|j5|wednesday'],
  ...['alhamisi|alh|thursday', 'ijumaa|iju|friday', 'jumamosi|jmosi|saturday'],
];
const GONE = String.raw`(?:ili(?:yo)?pita|iliyoisha|ya\s+jana)`;
const [IS_WEEKDAY, OF_WEEK] = [new RegExp(`^(?:${WEEKDAYS.join('|')})$`, 'i'), `(?:${WEEKDAYS.join('|')})\\b`];
/**
 * Matches weekdays that date a payment: "last Friday" or "400000 ya ijumaa" (400000 on Friday). "Sherehe ya ijumaa"
 * (Friday's party) doesn't.
 */
const WEEKDAY =
  String.raw`(?:\blast\s+${OF_WEEK}|${OF_WEEK}\s+${GONE}\b|` +
  String.raw`(?:(?<!\b(?:next|kila|every|each|[yzw]a|cha|for|of)\b[^,;]*\s)|(?<=\b(?:tarehe|date|dated|on|siku ya|jana|juzi)\s+)|(?<=(?:^|[,;]|\d[km]?)\s*(?:(?:ni|ile|ilikuwa|it was)\s+)?(?:[ywz]a|of|for)\s+))\b${OF_WEEK}(?!\s+(?:ijayo|next)))`;
const EACH_WEEKDAY = new RegExp(WEEKDAY, 'i');
const NAMED_DAY = `(?:${WITH_MONTH}|${THE_DAY}|${ONLY_DAY}|${ON_DAY}|${DAY_OF_MONTH})(?:${OF_LAST_YEAR})?`;
const NAMED = new RegExp(NAMED_DAY, 'i');
const AGO = new RegExp(`\\b${RELATIVE_DAY}`, 'i');

/** Source of a regular expression that matches any way to write a day. */
export const DATE_PATTERN = String.raw`(?:20\d\d-\d\d-\d\d\b|\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b|${NAMED_DAY}|(?:(?:jana|juzi|yesterday)\s+)?${WEEKDAY}|${RELATIVE_DAY}(?:\s+(?:asubuhi|mchana|jioni|usiku|morning|afternoon|evening)\b)?)`;

const EACH_DAY = new RegExp(
  String.raw`(?:\b(?:tarehe|dated?|on)\s+(?:(?:ni|iwe|ya)\s+)?)?(?<!\w)${DATE_PATTERN}`,
  'gi',
);

/** Removes the days from a text, so that they aren't mistaken for names. */
export const removeDates = memoizeByText((words): string => {
  return collapseWhitespace(words.replace(EACH_DAY, ' '));
});

const dayText = (year: number, month: number, day: number) => `${year}-${padTwoDigits(month)}-${padTwoDigits(day)}`;

const THIS_MONTH = /\b(?:mwezi\s+huu|this\s+month)$/i;
const LAST_MONTH = /\b(?:uliopita|jana|last\s+month)$/i;
const LAST_YEAR = new RegExp(`${OF_LAST_YEAR}$`, 'i');

/** Returns the latest day that fits: for "5 machi" (5 March) and "tarehe 5" (the 5th), one that isn't in the future. */
function lastSuch(text: string): string {
  const today = businessDay();
  const [year, month] = [Number(today.slice(0, 4)), Number(today.slice(5, 7))];
  if (LAST_YEAR.test(text)) return `${year - 1}${lastSuch(text.replace(LAST_YEAR, '')).slice(4)}`;
  const [day = '', ofMonth] = text.match(/(?<!\d)\d{1,2}(?!\d)/g) ?? [];
  const ofYear = /\b20\d\d\b/.exec(text)?.[0];
  const named =
    Number(ofMonth) || MONTH_NAME_PATTERNS.findIndex((names) => new RegExp(`\\b(?:${names})\\b`, 'i').test(text)) + 1;
  if (ofYear) return dayText(Number(ofYear), named, Number(day));
  const latest = dayText(year, named || month, Number(day));
  if ((latest <= today && !LAST_MONTH.test(text)) || THIS_MONTH.test(text)) return latest;
  if (named) return dayText(year - 1, named, Number(day));
  return month === 1 ? dayText(year - 1, 12, Number(day)) : dayText(year, month - 1, Number(day));
}

export function isWeekday(word: string): boolean {
  return IS_WEEKDAY.test(word);
}

/** "Friday" can be today. "Last Friday" can't. */
function lastWeekday(text: string): string {
  const today = businessDay();
  const meant = WEEKDAYS.findIndex((names) => new RegExp(names, 'i').test(text));
  const ago = (new Date(`${today}T00:00:00Z`).getUTCDay() - meant + 7) % 7;
  return addCalendarDays(today, -(ago || (/\s/.test(text) ? 7 : 0)));
}

/** The day that a reply names. It may not exist, such as 30 February. In "3/4/2026", the day comes first. */
export function readReplyDate(words: string): string | null {
  const written = WRITTEN.exec(words)?.[0];
  if (written) return written;
  const [, day, month, year] = DAY_FIRST.exec(words) ?? [];
  if (day && month && year) return dayText((Number(year) % 100) + 2000, Number(month), Number(day));
  const named = NAMED.exec(words)?.[0];
  if (named) return lastSuch(named);
  const weekday = EACH_WEEKDAY.exec(words)?.[0];
  if (weekday) return lastWeekday(weekday);
  const ago = DAYS_AGO[AGO.exec(words)?.[0].toLowerCase() ?? ''];
  return ago === undefined ? null : addCalendarDays(businessDay(), -ago);
}

/** All days in a text, with their position. It includes words such as "tarehe" (date) before them. */
export const findDateRanges = memoizeByText(
  (words): readonly { readonly day: string; readonly from: number; readonly to: number }[] =>
    [...words.matchAll(EACH_DAY)].map(({ 0: text, index }) => ({
      day: readReplyDate(text) ?? '',
      from: index,
      to: index + text.length,
    })),
);

export function invalidDateMessage(day: string): string {
  return `Tarehe ${day} haipo kwenye kalenda. Andika tarehe sahihi: YYYY-MM-DD au "leo".`;
}
