import { readCountWord } from '@/core/money/numberWords';
import { memoizeByText } from '@/core/text/memoizeByText';
import { businessDay, LONG_MONTHS, padTwoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { daysBetween } from '../answers/reading/days';
import {
  ANY_MONTH_PATTERN,
  ASKED_DAY_PATTERN,
  findDateRanges,
  LAST_PERIOD_PATTERN,
  MONTH_COUNT_PATTERNS,
  MONTH_PATTERN,
  readReplyDate,
} from '../reading/readReplyDate';

/** A period of whole days. `from` and `to` are included. */
export interface Period {
  readonly from: string;
  readonly to: string;
  /** The period's name in replies, such as "wiki iliyopita" (last week). */
  readonly name: string;
}

export interface PeriodRange {
  readonly period: Period;
  readonly from: number;
  readonly to: number;
}

type Found = readonly (string | undefined)[];

const lastOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+${LAST_PERIOD_PATTERN}|last\s+${english})\b`, 'gi');
const nextOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:ujao|ijayo)|next\s+${english})\b`, 'gi');
const thisOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:hii|huu)|this\s+${english})\b`, 'gi');

const daysFrom = (from: string, to: string): Period => ({ from, to, name: from === to ? from : `${from} – ${to}` });

function weekOf(day: string, name: string): Period {
  const sinceMonday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;
  const from = addCalendarDays(day, -sinceMonday);
  return { from, to: addCalendarDays(from, 6), name };
}

function monthOf(year: number, month: number, name = `${LONG_MONTHS[month - 1]} ${year}`): Period {
  const first = `${year}-${padTwoDigits(month)}`;
  return { from: `${first}-01`, to: `${first}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`, name };
}

/** The calendar month that lies this many months after the month of `day`. -1 gives the month before. */
function monthFrom(day: string, months: number, name?: string): Period {
  const month = Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7)) - 1 + months;
  return monthOf(Math.floor(month / 12), (month % 12) + 1, name);
}

export const currentMonthPeriod = () => monthFrom(businessDay(), 0, 'mwezi huu');

/** The period to compare with: for a calendar month, the month before, else the same number of days before `from`. */
export function previousPeriod({ from, to }: Period): Period {
  const lastDay = addCalendarDays(from, -1);
  const isMonth = from.endsWith('-01') && addCalendarDays(to, 1).endsWith('-01') && from.slice(0, 7) === to.slice(0, 7);
  return isMonth ? monthFrom(from, -1) : daysFrom(addCalendarDays(from, -daysBetween(from, to) - 1), lastDay);
}

/** The current or the last quarter of the calendar year. */
function quarter([, english = '', swahili = '']: Found, today: string): Period {
  const isLast = /last|iliyopita/i.test(english + swahili);
  const first = -((Number(today.slice(5, 7)) - 1) % 3) - (isLast ? 3 : 0);
  const [{ from }, { to }] = [monthFrom(today, first), monthFrom(today, first + 2)];
  return { from, to, name: isLast ? 'robo iliyopita' : 'robo hii' };
}

const yearOf = (year: number, name: string): Period => ({ from: `${year}-01-01`, to: `${year}-12-31`, name });

const MONTH_STARTS = ['ja', 'f', 'ma[rc]', 'ap', 'm[ae][yi]', 'jun', 'jul', 'a[ug]', 's', 'o', 'n', 'd'];
const COUNTED_MONTH = MONTH_COUNT_PATTERNS.join('|');
const numberOfMonth = (name: string) =>
  Number(name) ||
  MONTH_COUNT_PATTERNS.findIndex((count) => new RegExp(`^${count}$`, 'i').test(name)) + 1 ||
  MONTH_STARTS.findIndex((start) => new RegExp(`^${start}`, 'i').test(name)) + 1;

/** A month without a year is the latest one that has begun, so "Novemba" is never in the future. */
function namedMonth([, name = '', ofYear]: Found, today: string): Period {
  const month = numberOfMonth(name);
  const year = Number(today.slice(0, 4));
  return monthOf(Number(ofYear) || (month > Number(today.slice(5, 7)) ? year - 1 : year), month);
}

export function lastDaysPeriod(days: number, name = `siku ${days} zilizopita`): Period {
  const today = businessDay();
  return { from: addCalendarDays(today, -days), to: today, name };
}

const DAYS_IN: readonly (readonly [unit: RegExp, days: number, name: string])[] = [
  [/wiki|week/i, 7, 'wiki'],
  [/miezi|mwezi|month/i, 30, 'miezi'],
  [/./, 1, 'siku'],
];

/** Reads a length of time, such as "wiki mbili" (two weeks) or "3 months". */
function timeIn([text = '', swahili, english]: Found): { readonly days: number; readonly name: string } | null {
  const count = /^an?$/.test(english ?? '') ? 1 : readCountWord(swahili ?? english ?? '');
  if (!count) return null;
  const [, days, name] = DAYS_IN.find(([unit]) => unit.test(text)) ?? [/./, 1, ''];
  return { days: count * days, name: `${name} ${count}` };
}

/** Reads "wiki mbili zilizopita" (the last two weeks) or "last 3 months". */
function lastFew(found: Found): Period | null {
  const time = timeIn(found);
  return time && lastDaysPeriod(time.days, `${time.name} zilizopita`);
}

/** Reads "zaidi ya siku 60" (more than 60 days): everything that is older. */
function longerThan(found: Found, today: string): Period | null {
  const time = timeIn(found);
  return time && { from: '2000-01-01', to: addCalendarDays(today, -time.days - 1), name: `zaidi ya ${time.name}` };
}

const DAY_OF_MONTH = String.raw`(0?[1-9]|[12]\d|3[01])(?:st|nd|rd|th)?`;
const UNTIL = '(?:hadi|mpaka|to|till?|until)';
const OF_MONTH = String.raw`\s+(?:(?:of|ya)\s+)?${MONTH_PATTERN}`;
const MONTH = new RegExp(String.raw`\b${MONTH_PATTERN}`, 'i');

/** Reads "tarehe 11 hadi 15 Oktoba" (11 to 15 October). "28 hadi 2" (28 to 2) begins in the month before. */
function daysOfMonth([text = '', first = '', last = '']: Found, today: string): Period {
  const isOver = Number(first) > Number(last);
  const isBefore = Number(first) > Number(today.slice(8)) && !isOver;
  const month = MONTH.exec(text)?.[0];
  const end = (month && readReplyDate(`tarehe 1 ${month}`)) || monthFrom(today, isBefore ? -1 : 0).from;
  const begin = monthFrom(end, isOver ? -1 : 0).from;
  return daysFrom(begin.slice(0, 8) + first.padStart(2, '0'), end.slice(0, 8) + last.padStart(2, '0'));
}

const PERIODS: readonly (readonly [written: RegExp, read: (found: Found, today: string) => Period | null])[] = [
  // "Gharama za mwezi uliopita tarehe 20" (costs of last month, on the 20th) asks about one day.
  [
    new RegExp(ASKED_DAY_PATTERN, 'gi'),
    ([text = '']) => {
      const day = readReplyDate(text);
      return day ? daysFrom(day, day) : null;
    },
  ],
  [
    new RegExp(
      String.raw`\b(?:${MONTH_PATTERN}[\s,]+)?(?:tarehe|dates?)\s+${DAY_OF_MONTH}\s*(?:${UNTIL}|[-–])\s*(?:tarehe\s+)?${DAY_OF_MONTH}\b(?:${OF_MONTH})?`,
      'gi',
    ),
    daysOfMonth,
  ],
  [
    new RegExp(
      String.raw`\b(?:kati\s+ya|between)\s+(?:tarehe\s+)?${DAY_OF_MONTH}\s+(?:na|and)\s+(?:tarehe\s+)?${DAY_OF_MONTH}\b(?:${OF_MONTH})?`,
      'gi',
    ),
    daysOfMonth,
  ],
  // "Matumizi kuanzia 15 hadi 20" (costs from 15 to 20) means days, because nothing costs 20 shillings.
  [
    new RegExp(
      String.raw`\b(?:kuanzia|from)\b(?<=\b(?:matumizi|gharama|expenses|costs)\b.*)\s+${DAY_OF_MONTH}\s*${UNTIL}\s*${DAY_OF_MONTH}(?=\W*$)`,
      'gi',
    ),
    daysOfMonth,
  ],
  // "Tarehe moja" (the 1st)
  [
    /\btarehe\s+(moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\b(?!\s+na\b)/gi,
    ([, said = ''], today) => {
      const day = `${readCountWord(said) ?? 1}`;
      return daysOfMonth(['', day, day], today);
    },
  ],
  [new RegExp(String.raw`\b${DAY_OF_MONTH}\s*(?:${UNTIL}|[-–])\s*${DAY_OF_MONTH}${OF_MONTH}`, 'gi'), daysOfMonth],
  [
    /\b(?:(?:ndani ya\s+)?(?:siku|wiki|miezi)\s+([a-z]+|\d+)\s+(?:z?ili[zy]opita|[yz]a nyuma)|(?:last|past)\s+([a-z]+|\d+)\s+(?:days|weeks|months))\b/gi,
    lastFew,
  ],
  [
    /\b(?:(?:mwanzo(?:ni)?\s+[wm]a|(?:start|beginning)\s+of(?:\s+the)?)\s+(?:mwezi|month)(?!\s+wa)|mwezi\s+(?:uanze|umeanza|ulipoanza))\b/gi,
    currentMonthPeriod,
  ],
  [
    /\b(?:(?:mwanzo(?:ni)?\s+[wm]a|(?:start|beginning)\s+of(?:\s+the)?)\s+(?:mwaka|year)|mwaka\s+(?:uanze|umeanza|ulipoanza))\b/gi,
    (_, today) => yearOf(Number(today.slice(0, 4)), 'mwaka huu'),
  ],
  [/\b(?:mwaka|year)\s+(?:wa\s+)?(20\d\d)\b/gi, ([, year]) => yearOf(Number(year), `mwaka ${year}`)],
  [lastOf('wiki', '(?:week|wk)'), (_, today) => weekOf(addCalendarDays(today, -7), 'wiki iliyopita')],
  [thisOf('wiki', '(?:week|wk)'), (_, today) => weekOf(today, 'wiki hii')],
  [lastOf('mwezi?', 'month'), (_, today) => monthFrom(today, -1, 'mwezi uliopita')],
  [/\b(this|last)\s+quarter\b|\brobo\s+(hii|iliyopita)\b/gi, quarter],
  [
    /\b(?:the\s+)?(?:week|wk)\s+before(?:\s+(?:that|last))?\b/gi,
    (_, today) => weekOf(addCalendarDays(today, -14), 'wiki iliyotangulia'),
  ],
  [nextOf('wiki', '(?:week|wk)'), (_, today) => weekOf(addCalendarDays(today, 7), 'wiki ijayo')],
  [nextOf('mwezi?', 'month'), (_, today) => monthFrom(today, 1, 'mwezi ujao')],
  [
    /\b(?:(?:zaidi ya|z?ili[zy]opita|(?:i|zi|ya|wa|li)(?:li|me|na)?(?:yo|zo|o|cho)?(?:pita|pitiliza|zidi|fikisha))\s+(?:siku|wiki|m[iw]ezi)(?:\s+zaidi\s+ya)?\s+([a-z]+|\d+)|(?:over|older than|longer than|more than)\s+([a-z]+|\d+)\s+(?:days?|weeks?|months?)(?:\s+old)?)\b/gi,
    longerThan,
  ],
  // "Not moved for 3 days" asks for trucks that stopped 3 days ago or earlier.
  [/\bfor\s+(\d+)\s+days\b/gi, ([, days = ''], today) => longerThan(['days', `${Number(days) - 1}`], today)],
  // "Siku zaidi ya 8" (more than 8 days) or "zaidi ya wiki" (more than a week)
  [/\b(?:siku|wiki|miezi)\s+zaidi\s+ya\s+([a-z]+|\d+)\b/gi, longerThan],
  [
    /\bzaidi\s+ya\s+(?:wiki|mwezi)\b(?!\s+(?:\d|moja|mbili|tatu|nne|huu|uliopita|hii|iliyopita|wa\b))/gi,
    ([text = ''], today) => longerThan([text, 'moja'], today),
  ],
  [
    /\bm[iw]ezi\s+(?:hii|hiyo)\s+([a-z]+|\d+)\b/gi,
    ([, said = ''], today) => {
      const months = readCountWord(said) ?? 0;
      return months < 2 ? null : { from: monthFrom(today, 1 - months).from, to: today, name: `miezi ${months}` };
    },
  ],
  [
    /\b(?:ndani ya siku|within|in the next|next)\s+(\d{1,3}|[a-z]+)(?:\s+days)?\b(?<=siku \S+|days)/gi,
    ([, said = ''], today) => {
      const days = readCountWord(said) ?? 0;
      return { from: addCalendarDays(today, -days), to: addCalendarDays(today, days), name: `ndani ya siku ${days}` };
    },
  ],
  [thisOf('mwezi?', 'month'), currentMonthPeriod],
  [lastOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)) - 1, 'mwaka uliopita')],
  [
    // "Mwezi huu na uliopita" (this month and last month)
    /(?<=\bmwezi\s+huu\s+(?:\w+\s+)?na\s+(?:ule\s+)?)uliopita\b/gi,
    (_, today) => monthFrom(today, -1, 'mwezi uliopita'),
  ],
  [thisOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)), 'mwaka huu')],
];

const MONTHS_ALONE: typeof PERIODS = [
  // "Mwisho wa Septemba" (the end of September)
  [
    new RegExp(
      String.raw`\b(?:mwisho(?:ni)?\s+[wm]a|end\s+of)\s+(?:mwezi\s+(?:wa\s+)?)?(${ANY_MONTH_PATTERN})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    (found, today) => {
      const { to } = namedMonth(found, today);
      return daysFrom(to, to);
    },
  ],
  // "Mwezi wa tisa na wa kumi" (the ninth and the tenth month)
  [
    new RegExp(String.raw`(?<=\bmwezi\s+wa\s+\w+\s+(?:na|and)\s+)(?:mwezi\s+)?wa\s+(${COUNTED_MONTH})\b`, 'gi'),
    namedMonth,
  ],
  [new RegExp(String.raw`\bmwezi\s+wa\s+(${COUNTED_MONTH})\b`, 'gi'), namedMonth],
  [/\b(?:mwezi|month)\s+(?:wa\s+)?(1[0-2]|[1-9])\b(?:\s+(20\d\d)\b)?/gi, namedMonth],
  // "May I see …" isn't about the month.
  [
    new RegExp(
      String.raw`\b(?:mwezi\s+(?:wa\s+)?)?(?!may\s+(?:i|we)\b)(${ANY_MONTH_PATTERN})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    namedMonth,
  ],
  [/(?<![\d.,/-])(20[2-9]\d)\b(?![.,/-]\d)/g, ([, year]) => yearOf(Number(year), `mwaka ${year}`)],
];

/** Moves a period that is over to next year: "zinazoisha Januari" (that expire in January) is about the future. */
export function movePastPeriodToNextYear(period: Period): Period {
  if (period.to >= businessDay()) return period;
  const nextYear = (day: string) => `${Number(day.slice(0, 4)) + 1}${day.slice(4)}`;
  const year = period.from.slice(0, 4);
  return {
    from: nextYear(period.from),
    to: nextYear(period.to),
    name: period.name.replace(year, `${Number(year) + 1}`),
  };
}

const IS_RANGE = / – /;
/** Matches words for "before" or "until" in front of a period, such as "kabla ya Desemba" (before December). */
const BEFORE =
  /\b(?:(kabla\s+ya|before|prior to|(?:older|earlier) than)|hadi|(?<!\b(?:[ywzl]a|kwenye|\w*vuka)\s+)mpaka|until|up to)\s+((?:the\s+)?end\s+of\s+|mwisho(?:ni)?\s+[wm]a\s+)?(?:mwezi\s+(?:wa\s+)?|tarehe\s+)?$/i;

function untilThen({ period, from, to }: PeriodRange, words: string): PeriodRange {
  const until = BEFORE.exec(words.slice(0, from));
  if (!until) return { period, from, to };
  // "Before the end of the year" includes the whole year.
  const isBefore = until[1] !== undefined && until[2] === undefined;
  const last = isBefore ? addCalendarDays(period.from, -1) : period.to;
  const name = `${isBefore ? 'kabla ya' : 'hadi'} ${period.name}`;
  return { period: { from: LONG_AGO, to: last, name }, from: until.index, to };
}

const LONG_AGO = '2000-01-01';
const SINCE =
  /\b(?:tangu|since|kuanzia|toka|from|kutoka)\s+(?:mwanzo(?:ni)?\s+[wm]a\s+|the\s+(?:start|beginning)\s+of\s+)?(?:mwezi\s+(?:wa\s+)?)?$/i;

function sinceThen({ period, from, to }: PeriodRange, today: string): PeriodRange {
  return { period: { from: period.from, to: today, name: `tangu ${period.from}` }, from, to };
}

const WHOLE_BEHIND = /^\s*(?:(?:[yw]a|of)\s+)?$/;
const isYear = ({ from, to }: Period) => from.endsWith('-01-01') && to.endsWith('-12-31');

/** Joins a period with its year: "Januari mwaka jana" (January last year) is one month. */
function withPartsOfWholes(places: readonly PeriodRange[], words: string): readonly PeriodRange[] {
  const joined: PeriodRange[] = [];
  for (const next of [...places].sort((a, b) => a.from - b.from)) {
    const before = joined.at(-1);
    const [part, whole] =
      before && isYear(before.period) ? [next.period, before.period] : [before?.period, next.period];
    const isPart = part && isYear(whole) && !isYear(part);
    if (before && isPart && WHOLE_BEHIND.test(words.slice(before.to, next.from))) {
      const inWhole = (text: string) => text.replaceAll(part.from.slice(0, 4), whole.from.slice(0, 4));
      const name = /\d/.test(part.name) ? inWhole(part.name) : `${part.name} ${whole.name}`;
      const period = { from: inWhole(part.from), to: inWhole(part.to), name };
      joined[joined.length - 1] = { period, from: before.from, to: next.to };
    } else joined.push(next);
  }
  return joined;
}

const GOES_UNTIL = new RegExp(`^\\s*(?:${UNTIL}|[-–])\\s*$`, 'i');
/** Matches "kati ya" (between) before the first month, as in "kati ya Agosti na Oktoba". */
const BETWEEN = /\b(?:kati\s+ya|between)\s+(?:mwezi\s+(?:wa\s+)?)?$/i;
const AND = /^\s*(?:na|and)\s*$/i;
const OR = /^\s*(?:au|or|ama)\s*$/i;

/** Joins "jana au juzi" (yesterday or the day before) to one period of two days. */
function eitherDay(before: PeriodRange, next: PeriodRange, words: string): PeriodRange | null {
  const days = [before.period, next.period].sort((a, b) => a.from.localeCompare(b.from));
  const [first, last] = days;
  const areBeside =
    first && last && days.every(({ from, to }) => from === to) && daysBetween(first.to, last.from) === 1;
  if (!areBeside || !OR.test(words.slice(before.to, next.from))) return null;
  const period = { from: first.from, to: last.to, name: `${before.period.name} au ${next.period.name}` };
  return { period, from: before.from, to: next.to };
}

/** Joins two periods to a range: "Septemba hadi Oktoba" (September to October). */
function withRanges(places: readonly PeriodRange[], words: string): readonly PeriodRange[] {
  const joined: PeriodRange[] = [];
  for (const next of places) {
    const before = joined.at(-1);
    const [first, last] = [before?.period, next.period];
    // "Monday to Friday" is last week when Monday comes after Friday, and "January to March" lies within one year.
    const earlier = ({ from, to }: Period) =>
      from === to ? addCalendarDays(from, -7) : last.to.slice(0, 4) + from.slice(4);
    const from = first && first.from > last.to ? earlier(first) : first?.from;
    const between = words.slice(before?.to, next.from);
    const isRange = GOES_UNTIL.test(between) || (AND.test(between) && BETWEEN.test(words.slice(0, before?.from)));
    if (before && first && from && from <= last.to && isRange) {
      joined[joined.length - 1] = { period: daysFrom(from, last.to), from: before.from, to: next.to };
      continue;
    }
    const either = before && eitherDay(before, next, words);
    if (either) joined[joined.length - 1] = either;
    else joined.push(next);
  }
  return joined;
}

const DAY_NAMES: Record<string, string> = { leo: 'leo', today: 'leo', jana: 'jana', yesterday: 'jana', juzi: 'juzi' };

/** The periods that a text names, in their order. */
export const findPeriodRanges = memoizeByText((words): readonly PeriodRange[] => {
  const today = businessDay();
  const written = ([form, read]: (typeof PERIODS)[number]) =>
    [...words.matchAll(form)].flatMap((found) => {
      const period = read(found, today);
      return period ? { period, from: found.index, to: found.index + found[0].length } : [];
    });
  const days = findDateRanges(words).map(({ day, ...place }) => {
    const name = words.slice(place.from, place.to).toLowerCase();
    return { period: { from: day, to: day, name: DAY_NAMES[name] ?? day }, ...place };
  });
  const places: PeriodRange[] = [];
  const all = [...PERIODS.flatMap(written), ...days, ...MONTHS_ALONE.flatMap(written)];
  // The longest phrase wins: "5 Machi" (5 March) is a day, not the whole month.
  for (const place of all.toSorted((a, b) => b.to - b.from - (a.to - a.from))) {
    if (places.every(({ from, to }) => place.to <= from || to <= place.from)) places.push(place);
  }
  const found = withPartsOfWholes(places, words).map((place) =>
    SINCE.test(words.slice(0, place.from)) && !IS_RANGE.test(place.period.name) ? sinceThen(place, today) : place,
  );
  return withRanges(found, words).map((place) => untilThen(place, words));
});

/** The days that a text names, as in "gharama za mwezi uliopita tarehe 20", without longer periods. */
export function findNamedDays(words: string): readonly string[] {
  return findPeriodRanges(words).flatMap(({ period: { from, to } }) => (from === to ? from : []));
}
