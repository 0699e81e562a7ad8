/*
 * Turns the times that a text names into days, each with the stretch of text it stands on.
 * periodPlacesIn gathers the written forms, single days and lone months, and the first claim on a
 * stretch wins. Neighbours that tell one time are then joined, and words around a place open it up
 * to today or back to LONG_AGO. The steps keep their order, since later ones read the gaps that
 * earlier ones leave. Days are ISO strings, so comparing them as text compares dates.
 */
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { COUNTED_BACK, isMonth, LONG_AGO, type PeriodForm, type PeriodPlace } from './calendarPeriods';
import { dayThatIs } from './dayThatIs';
import { withDaysOfMonths, withDaysOfWeeks, withoutDaysAgain, withRanges } from './joinedPeriods';
import { MONTHS_ALONE } from './namedMonths';
import { PERIODS } from './writtenPeriods';

const IS_RANGE = / – /;
/** "Kabla ya Desemba" */
const BEFORE = new RegExp(
  wrapped`
    \b(?:
      (kabla\s+ya|before|prior to|(?:older|earlier) than)|hadi|(?<!\b(?:[ywzl]a|kwenye|\w*vuka)\s+)mpaka|until|up to
    )\s+((?:the\s+)?end\s+of\s+|mwisho(?:ni)?\s+[wm]a\s+)?(?:mwezi\s+(?:wa\s+)?|tarehe\s+)?$
  `,
  'i',
);

function untilThen({ period, from, to }: PeriodPlace, words: string): PeriodPlace {
  const until = BEFORE.exec(words.slice(0, from));
  if (!until) return { period, from, to };
  // "Before the end of the year" has the whole year.
  const isBefore = until[1] !== undefined && until[2] === undefined;
  // With December 2025, "before" ends on 2025-11-30, while "until" keeps the month and ends on
  // 2025-12-31.
  const last = isBefore ? addCalendarDays(period.from, -1) : period.to;
  const name = `${isBefore ? 'kabla ya' : 'hadi'} ${period.name}`;
  return { period: { from: LONG_AGO, to: last, name }, from: until.index, to };
}

const SINCE = new RegExp(
  wrapped`
    \b(?:
      tangu|since|(?:ku|i|zi|u)?anz(?:ia|a|e)(?:\s+na)?|toka|(?:starting|beginning)(?:\s+(?:from|on|with))?|
      as (?:from|of)|on or after|from|kutoka
    )\s+(?:mwanzo(?:ni)?\s+[wm]a\s+|the\s+(?:(?:start|beginning)\s+of\s+)?)?(?:mwezi\s+(?:wa\s+)?)?$
  `,
  'i',
);

/** "Baada ya tarehe 10" begins on the next day. */
const AFTER = /\b(?:baada\s+ya|after|(?:later|newer) than)\s+(?:the\s+)?(?:mwezi\s+(?:wa\s+)?)?$/i;

function afterwards({ period, from, to }: PeriodPlace, words: string, today: string): PeriodPlace | null {
  const after = AFTER.exec(words.slice(0, from));
  // A time that reaches today has no days behind it yet, and a turned period would result.
  if (!after || period.to >= today) return null;
  const next = { from: addCalendarDays(period.to, 1), to: today, name: `baada ya ${period.name}` };
  return { period: next, from: after.index, to };
}

/** "20 December or later", "tarehe 20 na kuendelea" */
const AND_LATER =
  /^\s*(?:(?:or|and) (?:later|after(?:wards)?|since)|onwards?|(?:na |au )?(?:kuendelea|baadaye|baada ya hapo))(?!\p{L})/iu;

function sinceThen({ period, from, to }: PeriodPlace, today: string): PeriodPlace {
  return { period: { from: period.from, to: today, name: `tangu ${period.from}` }, from, to };
}

/** "Anza tarehe 20", "starting 20 December" begin nothing but these days. */
const BEGINS = /^(?:\w*anz|start|begin)/i;

/** "Unpaid invoices from November", "receipts from yesterday" are those of that time; only "from 20 December" begins there. */
const OUT_OF = /(?<!\b(?:as|on|starting|beginning)\s+)\bfrom\s+$/i;
/**
 * A whole month or a name such as "jana" keeps its own days after a bare "from"; a dated day does
 * not.
 */
const isOfTime = ({ from, period }: PeriodPlace, words: string) =>
  OUT_OF.test(words.slice(0, from)) && (isMonth(period) || COUNTED_BACK.test(period.name));

/** The days since a time, where the words around it say so. */
function withDaysSince(place: PeriodPlace, words: string, today: string): PeriodPlace {
  const since = isOfTime(place, words) ? null : SINCE.exec(words.slice(0, place.from));
  const from = since && BEGINS.test(since[0]) ? since.index : place.from;
  // A range has its own end, so "kutoka" before it must not stretch it to today.
  if (IS_RANGE.test(place.period.name)) return { ...place, from };
  // For a time still to come, "since" would end before it begins.
  if (place.period.from > today) return place;
  const next = afterwards(place, words, today);
  if (next) return next;
  // Its length is added to the place, so that "or later" belongs to it; no match adds nothing.
  const later = AND_LATER.exec(words.slice(place.to))?.[0] ?? '';
  return since || later !== '' ? sinceThen({ ...place, from, to: place.to + later.length }, today) : place;
}

/**
 * Keys are in lower case, as the lookup is. COUNTED_BACK tests the name "jana", which keeps "from
 * yesterday" one day.
 */
const DAY_NAMES: ReadonlyMap<string, string> = new Map([
  ['leo', 'leo'],
  ['today', 'leo'],
  ['jana', 'jana'],
  ['yesterday', 'jana'],
  ['juzi', 'juzi'],
  ['day before yesterday', 'juzi'],
  ['the day before yesterday', 'juzi'],
]);

/** The times that a text names, a day or more each, in their order. */
export function periodPlacesIn(words: string): readonly PeriodPlace[] {
  const today = businessDay();
  // matchAll throws on a pattern without the g flag. A null from the reader leaves the words free
  // for later forms.
  const written = ([form, read]: PeriodForm) =>
    [...words.matchAll(form)].flatMap((found) => {
      const period = read(found, today);
      return period ? { period, from: found.index, to: found.index + found[0].length } : [];
    });
  const days = dayPlacesIn(words).map(({ day, ...place }) => {
    const name = words.slice(place.from, place.to).toLowerCase();
    return dayThatIs({ period: { from: day, to: day, name: DAY_NAMES.get(name) ?? day }, ...place }, words);
  });
  const places: PeriodPlace[] = [];
  // "Tarehe 7 mwezi huu" is a day, and no month.
  const isOfDay = ({ from, to }: PeriodPlace) =>
    days.some((day) => day.from <= from && to <= day.to && to - from < day.to - day.from);
  const periods = PERIODS.flatMap(written).filter((place) => !isOfDay(place));
  // "5 Machi" is a day before it is a month.
  for (const place of [...periods, ...days, ...MONTHS_ALONE.flatMap(written)]) {
    // Ends are exclusive, so places may touch but not overlap.
    if (places.every(({ from, to }) => place.to <= from || to <= place.from)) places.push(place);
  }
  // withDaysOfMonths also sorts the places, which the joins after it need.
  const found = withoutDaysAgain(withDaysOfWeeks(withDaysOfMonths(places, words), words), words).map((place) =>
    withDaysSince(place, words, today),
  );
  // Ranges come first: untilThen would swallow the "hadi" that joins two times.
  return withRanges(found, words).map((place) => untilThen(place, words));
}
