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
/** Months by number: "mwezi wa tisa" (the ninth month) is September. */
export const MONTH_COUNT_PATTERNS = [
  ...['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa'],
  ...[String.raw`kumi(?!\s+na\s+(?:moja|mbili))`, String.raw`kumi\s+na\s+moja`, String.raw`kumi\s+na\s+mbili`],
];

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
/** Matches "the 17th". */
const THE_DAY = String.raw`\bthe\s+\d{1,2}${TH}\b`;
/** Matches the day in "tarehe 18" (the 18th) and "tarehe 18/5". */
const ONLY_DAY = String.raw`\b(?<=\b(?:tarehe|date)\s+(?:(?:ni|iwe)\s+)?)\d{1,2}(?:/\d{1,2})?\b(?![,./-]\d)`;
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
const OF_WEEK = `(?:${WEEKDAYS.join('|')})\\b`;
const IS_WEEKDAY = new RegExp(`^(?:(?:on|siku\\s+ya)\\s+)?${OF_WEEK}$`, 'i');

/** Matches "uliopita" in "mwezi uliopita" (last month) and "wa jana" in "mwaka wa jana" (last year). */
export const LAST_PERIOD_PATTERN = String.raw`(?:[iu]li?y?op[ia]?ta|(?:[wy]a\s+)?jana)`;
const WEEK = String.raw`(?:wiki\s+(?:hii|${LAST_PERIOD_PATTERN})|(?:this|last)\s+week(?:['’]s)?)\b`;
const NEAR_MONTH = String.raw`(?:mwezi\s+(?:huu|ujao|${LAST_PERIOD_PATTERN})|(?:this|last|next)\s+month)\b`;
/** Not "DEC" in the plate "T 103 DEC", or "may" in "may I". */
const NAMED_MONTH = String.raw`(?:mwezi\s+(?:wa\s+)?)?(?<!\b[a-z]\s?\d{3}\s)(?!may\s+(?:i|we|you)\b)(?:${ANY_MONTH_PATTERN})\b`;
const COUNTED_MONTH = String.raw`mwezi\s+(?:wa\s+)?(?:1[0-2]|[1-9]|${MONTH_COUNT_PATTERNS.join('|')})\b`;
/**
 * Source of a regular expression for months such as "mwezi uliopita" (last month), "mwezi wa 5" and "Mei 2026". In
 * "mwezi wa 5 2000", 2000 is an amount.
 */
export const MONTH_PATTERN = String.raw`(?:${NEAR_MONTH}|(?:${NAMED_MONTH}|${COUNTED_MONTH})(?:\s+20[23]\d\b)?)`;
const YEAR = String.raw`(?:mwaka\s+(?:huu|ujao|${LAST_PERIOD_PATTERN}|(?:wa\s+)?20\d\d)|(?:this|last|next)\s+year)\b`;

// A week, month or year limits the day beside it: "last month on the 20th", "jumanne ya wiki iliyopita". `condition` is
// a lookbehind for the words in front of both.
const before = (period: string, condition: string) =>
  String.raw`${condition}\b${period}[\s,]+(?:(?:tarehe|date|on|siku\s+ya)\s+)?`;
// "Tarehe 20, mwezi uliopita hatukulipa" (on the 20th, last month we didn't pay) begins a new clause.
const behind = (period: string) => String.raw`\s+(?:(?:[yw]a|of)\s+)?${period}`;
const namedDay = (condition = '') => {
  const ofMonth = `(?:${before(MONTH_PATTERN, condition)})?(?:${THE_DAY}|${ONLY_DAY})(?:${behind(MONTH_PATTERN)})?`;
  const days = `(?:${WITH_MONTH}|${ofMonth}|${ON_DAY}|${DAY_OF_MONTH})`;
  return `(?:${before(YEAR, condition)})?${days}(?:${behind(YEAR)})?`;
};
const dayOfWeek = (condition = '') => `(?:${before(WEEK, condition)}${OF_WEEK}|${condition}${OF_WEEK}${behind(WEEK)})`;
/**
 * In "kodi ya mwezi uliopita tarehe 20" (last month's rent, on the 20th), the period belongs to the rent, not to the
 * day. "Ni ya mwezi uliopita tarehe 20" (it's of last month, the 20th) names no such thing.
 */
const IS_OF_DAY = String.raw`(?<!\b(?!(?:hi\w+|z?ile|ni|iwe|siku)\b)[a-z]+\s+(?:[ywzl]a|kwa|of|for)\s+)`;
/** Like `DATE_PATTERN`, but for questions, where a period always limits the day. */
export const ASKED_DAY_PATTERN = `(?:${namedDay()}|${dayOfWeek()})`;

const GONE = String.raw`(?:ili(?:yo)?pita|iliyoisha|ya\s+jana)\b`;
/**
 * Matches weekdays that date a payment: "last Friday" or "400000 ya ijumaa" (400000 on Friday). "Sherehe ya ijumaa"
 * (Friday's party) doesn't.
 */
const WEEKDAY =
  String.raw`(?:\blast\s+${OF_WEEK}|${OF_WEEK}\s+${GONE}|${dayOfWeek(IS_OF_DAY)}|` +
  String.raw`\b(?=${OF_WEEK})(?:(?<!\b(?:next|kila|every|each|[yzw]a|cha|for|of)\b[^,;]*\s)|(?<=\b(?:tarehe|date|dated|on|siku ya|jana|juzi)\s+)|(?<=(?:^|[,;]|\d[km]?)\s*(?:(?:ni|ile|ilikuwa|it was)\s+)?(?:[ywz]a|of|for)\s+))${OF_WEEK}(?!\s+(?:ijayo|next)))`;
const EACH_WEEKDAY = new RegExp(WEEKDAY, 'i');
const NAMED_DAY = namedDay(IS_OF_DAY);
const NAMED = new RegExp(NAMED_DAY, 'i');
const AGO = new RegExp(`\\b${RELATIVE_DAY}`, 'i');

/** Source of a regular expression that matches any way to write a day. */
export const DATE_PATTERN = String.raw`(?:20\d\d-\d\d-\d\d\b|\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b|${NAMED_DAY}|(?:(?:jana|juzi|yesterday)\s+)?${WEEKDAY}|${RELATIVE_DAY}(?:\s+(?:asubuhi|mchana|jioni|usiku|morning|afternoon|evening)\b)?)`;

const EACH_DAY = new RegExp(
  String.raw`(?:\b(?:tarehe|dated?|on|siku)\s+(?:(?:ni|iwe|ya)\s+)?)?(?<!\w)${DATE_PATTERN}`,
  'gi',
);

/** Removes the days from a text, so that they aren't mistaken for names. */
export const removeDates = memoizeByText((words): string => {
  return collapseWhitespace(words.replace(EACH_DAY, ' '));
});

const dayText = (year: number, month: number, day: number) => `${year}-${padTwoDigits(month)}-${padTwoDigits(day)}`;

const IS_OF_WEEK = new RegExp(`\\b${WEEK}`, 'i');
const IS_OF_NEAR_MONTH = new RegExp(`\\b${NEAR_MONTH}`, 'i');
const IS_OF_YEAR = new RegExp(`\\b${YEAR}`, 'i');
const MONTHS = MONTH_NAME_PATTERNS.map(
  (names, at) => new RegExp(`\\b(?:${names}|mwezi\\s+(?:wa\\s+)?${MONTH_COUNT_PATTERNS[at]})\\b`, 'i'),
);
const monthText = (year: number, month: number) => new Date(Date.UTC(year, month - 1)).toISOString().slice(0, 7);
const weekdayOf = (day: string) => new Date(`${day}T00:00:00Z`).getUTCDay();

/** The last day of the period beside a day. Without a period, it's today. */
function lastPossibleDay(text: string): string {
  const today = businessDay();
  const [year, month] = [Number(today.slice(0, 4)), Number(today.slice(5, 7))];
  const ahead = /\b(?:huu|hii|this)\b/i.test(text) ? 0 : /\b(?:ujao|next)\b/i.test(text) ? 1 : -1;
  const ofYear = /\b20\d\d\b/.exec(text)?.[0];
  if (IS_OF_WEEK.test(text)) return addCalendarDays(today, ((7 - weekdayOf(today)) % 7) + 7 * ahead);
  if (IS_OF_NEAR_MONTH.test(text)) return `${monthText(year, month + ahead)}-31`;
  if (ofYear ?? IS_OF_YEAR.test(text)) return `${ofYear ?? year + ahead}-12-31`;
  return today;
}

/** Returns the latest day that fits: for "5 machi" (5 March) and "tarehe 5" (the 5th), one that isn't in the future. */
function latestNamedDay(text: string): string {
  const last = lastPossibleDay(text);
  const [year, month] = [Number(last.slice(0, 4)), Number(last.slice(5, 7))];
  const [ofMonth = '', number] = /(?:\/|\bmwezi\s+(?:wa\s+)?)(\d+)/i.exec(text) ?? [];
  const day = Number(/(?<!\d)\d{1,2}(?!\d)/.exec(text.replace(ofMonth, ' '))?.[0]);
  const named = Number(number) || MONTHS.findIndex((names) => names.test(text)) + 1;
  const latest = dayText(year, named || month, day);
  if (latest <= last) return latest;
  return named ? dayText(year - 1, named, day) : `${monthText(year, month - 1)}-${padTwoDigits(day)}`;
}

/** True for "Friday" and "on Friday", but not for "last Friday". */
export function isWeekday(words: string): boolean {
  return IS_WEEKDAY.test(words);
}

function latestWeekday(text: string): string {
  const meant = WEEKDAYS.findIndex((names) => new RegExp(names, 'i').test(text));
  // "Friday" can be today. "Last Friday" can't.
  const isBefore = !IS_OF_WEEK.test(text) && /\s/.test(text);
  const last = addCalendarDays(lastPossibleDay(text), isBefore ? -1 : 0);
  return addCalendarDays(last, -((weekdayOf(last) - meant + 7) % 7));
}

/** The day that a reply names. It may not exist, such as 30 February. In "3/4/2026", the day comes first. */
export function readReplyDate(words: string): string | null {
  const written = WRITTEN.exec(words)?.[0];
  if (written) return written;
  const [, day, month, year] = DAY_FIRST.exec(words) ?? [];
  if (day && month && year) return dayText((Number(year) % 100) + 2000, Number(month), Number(day));
  const named = NAMED.exec(words)?.[0];
  if (named) return latestNamedDay(named);
  const weekday = EACH_WEEKDAY.exec(words)?.[0];
  if (weekday) return latestWeekday(weekday);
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
