import { numberWord } from '@/core/money/numberWords';
import { businessDay, LONG_MONTHS, twoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { dayPlacesIn, MONTHS } from '../reading/readReplyDate';

/** From its first to its last day. */
export interface Period {
  readonly from: string;
  readonly to: string;
  /** As replies name it. */
  readonly name: string;
}

export interface PeriodPlace {
  readonly period: Period;
  readonly from: number;
  readonly to: number;
}

type Found = readonly (string | undefined)[];

/** "Wiki iliyopita", "wiki ya jana", "last week". */
const lastOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:[iu]li?y?op[ia]?ta|(?:[wy]a\s+)?jana)|last\s+${english})\b`, 'gi');
const nextOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:ujao|ijayo)|next\s+${english})\b`, 'gi');
const thisOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:hii|huu)|this\s+${english})\b`, 'gi');

function weekOf(day: string, name: string): Period {
  const sinceMonday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;
  const from = addCalendarDays(day, -sinceMonday);
  return { from, to: addCalendarDays(from, 6), name };
}

function monthOf(year: number, month: number, name = `${LONG_MONTHS[month - 1]} ${year}`): Period {
  const first = `${year}-${twoDigits(month)}`;
  return { from: `${first}-01`, to: `${first}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`, name };
}

const yearOf = (year: number, name: string): Period => ({ from: `${year}-01-01`, to: `${year}-12-31`, name });

const MONTH_STARTS = ['ja', 'f', 'ma[rc]', 'ap', 'm[ae][yi]', 'jun', 'jul', 'a[ug]', 's', 'o', 'n', 'd'];
/** "Mwezi wa tisa", from January to December. */
const COUNTED_MONTHS = ['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'].concat(
  'kumi na moja',
  'kumi na mbili',
);
const numberOfMonth = (name: string) =>
  Number(name) ||
  COUNTED_MONTHS.indexOf(name.toLowerCase().replace(/\s+/g, ' ')) + 1 ||
  MONTH_STARTS.findIndex((start) => new RegExp(`^${start}`, 'i').test(name)) + 1;

/** "Novemba" is the last one that has begun. */
function namedMonth([, name = '', ofYear]: Found, today: string): Period {
  const month = numberOfMonth(name);
  const year = Number(today.slice(0, 4));
  return monthOf(Number(ofYear) || (month > Number(today.slice(5, 7)) ? year - 1 : year), month);
}

/** "Siku thelathini" */
function daysIn(said: string): number {
  const number = numberWord(said);
  return number?.kind === 'number' ? number.value : Number(said) || 0;
}

export function lastDays(days: number): Period {
  const today = businessDay();
  return { from: addCalendarDays(today, -days), to: today, name: `siku ${days} zilizopita` };
}

const PERIODS: readonly (readonly [written: RegExp, read: (found: Found, today: string) => Period])[] = [
  [lastOf('wiki', 'week'), (_, today) => weekOf(addCalendarDays(today, -7), 'wiki iliyopita')],
  [thisOf('wiki', 'week'), (_, today) => weekOf(today, 'wiki hii')],
  [
    lastOf('mwezi?', 'month'),
    (_, today) => {
      const lastDay = addCalendarDays(`${today.slice(0, 8)}01`, -1);
      return monthOf(Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7)), 'mwezi uliopita');
    },
  ],
  [nextOf('wiki', 'week'), (_, today) => weekOf(addCalendarDays(today, 7), 'wiki ijayo')],
  [
    nextOf('mwezi?', 'month'),
    (_, today) => {
      const nextMonth = addCalendarDays(`${today.slice(0, 8)}28`, 7);
      return monthOf(Number(nextMonth.slice(0, 4)), Number(nextMonth.slice(5, 7)), 'mwezi ujao');
    },
  ],
  [
    /\b(?:(?:zaidi ya|z?ili[zy]opita)\s+siku\s+(\d{1,3}|(?:ishirini|thelathini|arobaini|hamsini|sitini|tisini)\b)|(?:over|older than|more than)\s+(\d{1,3})\s+days?(?:\s+old)?)\b/gi,
    ([, siku, days = siku], today) => ({
      from: '2000-01-01',
      to: addCalendarDays(today, -daysIn(days ?? '') - 1),
      name: `zaidi ya siku ${daysIn(days ?? '')}`,
    }),
  ],
  [
    /\b(?:zaidi ya|over|more than)\s+(?:mwezi\s+(?:mmoja|1)|(?:a|one|1)\s+month)\b/gi,
    (_, today) => ({ from: '2000-01-01', to: addCalendarDays(today, -31), name: 'zaidi ya mwezi mmoja' }),
  ],
  [
    /\b(?:ndani ya siku|within|in the next|next)\s+(\d{1,3}|[a-z]+)(?:\s+days)?\b(?<=siku \S+|days)/gi,
    ([, said = ''], today) => {
      const days = daysIn(said);
      return { from: addCalendarDays(today, -days), to: addCalendarDays(today, days), name: `ndani ya siku ${days}` };
    },
  ],
  [thisOf('mwezi?', 'month'), (_, today) => monthOf(Number(today.slice(0, 4)), Number(today.slice(5, 7)), 'mwezi huu')],
  [lastOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)) - 1, 'mwaka uliopita')],
  [
    // "Mwezi huu na uliopita"
    /(?<=\bmwezi\s+huu\s+na\s+(?:ule\s+)?)uliopita\b/gi,
    (_, today) => {
      const lastDay = addCalendarDays(`${today.slice(0, 8)}01`, -1);
      return monthOf(Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7)), 'mwezi uliopita');
    },
  ],
  [thisOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)), 'mwaka huu')],
  [/\b(?:siku|last|past)\s+(\d{1,3})\s+(?:zilizopita|days)\b/gi, ([, days]) => lastDays(Number(days))],
];

const MONTHS_ALONE: typeof PERIODS = [
  // "Mwezi wa tisa na wa kumi"
  [
    new RegExp(
      String.raw`(?<=\bmwezi\s+wa\s+\w+\s+(?:na|and)\s+)(?:mwezi\s+)?wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`,
      'gi',
    ),
    namedMonth,
  ],
  [new RegExp(String.raw`\bmwezi\s+wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`, 'gi'), namedMonth],
  [/\b(?:mwezi|month)\s+(?:wa\s+)?(1[0-2]|[1-9])\b(?:\s+(20\d\d)\b)?/gi, namedMonth],
  // "May I see …" names no month.
  [
    new RegExp(String.raw`\b(?:mwezi\s+(?:wa\s+)?)?(?!may\s+(?:i|we)\b)(${MONTHS})\b(?:\s+(20\d\d)\b)?`, 'gi'),
    namedMonth,
  ],
];

/** "Zinazoisha Januari" means the next one, and no month that has gone by. */
export function nextSuch(period: Period): Period {
  if (period.to >= businessDay()) return period;
  const nextYear = (day: string) => `${Number(day.slice(0, 4)) + 1}${day.slice(4)}`;
  const year = period.from.slice(0, 4);
  return {
    from: nextYear(period.from),
    to: nextYear(period.to),
    name: period.name.replace(year, `${Number(year) + 1}`),
  };
}

const SINCE = /\b(?:tangu|since|kuanzia|toka)\s+(?:mwezi\s+(?:wa\s+)?)?$/i;

function sinceThen({ period, from, to }: PeriodPlace, today: string): PeriodPlace {
  return { period: { from: period.from, to: today, name: `tangu ${period.from}` }, from, to };
}

const MONTH_BEHIND = /^\s*(?:[yw]a\s+)?$/;

/** "Tarehe 15 mwezi uliopita" is one day. */
function withDaysOfMonths(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const joined: PeriodPlace[] = [];
  for (const next of [...places].sort((a, b) => a.from - b.from)) {
    const before = joined.at(-1);
    const isOfMonth = /^tarehe\s+\d+$/i.test(words.slice(before?.from, before?.to)) && next.period.from.endsWith('-01');
    if (before && isOfMonth && MONTH_BEHIND.test(words.slice(before.to, next.from))) {
      const day = next.period.from.slice(0, 8) + before.period.from.slice(8);
      joined[joined.length - 1] = { period: { from: day, to: day, name: day }, from: before.from, to: next.to };
    } else joined.push(next);
  }
  return joined;
}

const DAY_NAMES: ReadonlyMap<string, string> = new Map([
  ['leo', 'leo'],
  ['today', 'leo'],
  ['jana', 'jana'],
  ['yesterday', 'jana'],
  ['juzi', 'juzi'],
]);

/** The times that a text names, a day or more each, in their order. */
export function periodPlacesIn(words: string): readonly PeriodPlace[] {
  const today = businessDay();
  const written = ([form, read]: (typeof PERIODS)[number]) =>
    [...words.matchAll(form)].map((found) => ({
      period: read(found, today),
      from: found.index,
      to: found.index + found[0].length,
    }));
  const days = dayPlacesIn(words).map(({ day, ...place }) => {
    const name = words.slice(place.from, place.to).toLowerCase();
    return { period: { from: day, to: day, name: DAY_NAMES.get(name) ?? day }, ...place };
  });
  const places: PeriodPlace[] = [];
  // "5 Machi" is a day before it is a month.
  for (const place of [...PERIODS.flatMap(written), ...days, ...MONTHS_ALONE.flatMap(written)]) {
    if (places.every(({ from, to }) => place.to <= from || to <= place.from)) places.push(place);
  }
  return withDaysOfMonths(places, words).map((place) =>
    SINCE.test(words.slice(0, place.from)) ? sinceThen(place, today) : place,
  );
}
