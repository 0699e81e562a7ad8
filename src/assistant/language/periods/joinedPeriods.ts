import { daysBetween } from '@/assistant/answers/reading/days';
import { isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { PeriodPlace } from './calendarPeriods';
import { UNTIL } from './writtenPeriods';

const DAY_ALONE = /^(?:tarehe\s+|(?:on\s+)?(?:the\s+)?(?=\d+[a-z]))\d+(?:st|nd|rd|th)?$/i;
const MONTH_BEHIND = /^\s*(?:(?:[yw]a|of)\s+)?$/;

/** "Tarehe 15 mwezi uliopita", "the 15th of last month" is one day. */
export function withDaysOfMonths(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const joined: PeriodPlace[] = [];
  for (const next of [...places].sort((a, b) => a.from - b.from)) {
    const before = joined.at(-1);
    const isOfMonth = DAY_ALONE.test(words.slice(before?.from, before?.to)) && next.period.from.endsWith('-01');
    if (before && isOfMonth && MONTH_BEHIND.test(words.slice(before.to, next.from))) {
      const day = next.period.from.slice(0, 8) + before.period.from.slice(8);
      joined[joined.length - 1] = { period: { from: day, to: day, name: day }, from: before.from, to: next.to };
    } else joined.push(next);
  }
  return joined;
}

const DAYS_OF_WEEK = 7;
const BEGINS_RANGE = new RegExp(`^\\s*(?:${UNTIL}|[-–])\\s`, 'i');

/** "Jumatatu ya wiki iliyopita", "last week Monday": the day of that week, whichever comes first. */
export function withDaysOfWeeks(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const isWeek = ({ period: { from, to } }: PeriodPlace) => daysBetween(from, to) === DAYS_OF_WEEK - 1;
  const joined: PeriodPlace[] = [];
  for (const next of places) {
    const before = joined.at(-1);
    const [day, week] = before && isWeek(before) ? [next, before] : [before, next];
    // "Wiki iliyopita jumatatu mpaka jumapili" is all of it.
    const isRange = BEGINS_RANGE.test(words.slice(next.to));
    const isOfWeek = day && isWeekday(words.slice(day.from, day.to)) && isWeek(week) && !isRange;
    if (before && isOfWeek && MONTH_BEHIND.test(words.slice(before.to, next.from))) {
      const at = (daysBetween(week.period.from, day.period.from) % DAYS_OF_WEEK) + DAYS_OF_WEEK;
      const that = addCalendarDays(week.period.from, at % DAYS_OF_WEEK);
      joined[joined.length - 1] = { period: { from: that, to: that, name: that }, from: before.from, to: next.to };
    } else joined.push(next);
  }
  return joined;
}

/** What tells it again stands in brackets, or behind a comma. */
const ONLY_BRACKET = /^[\s,]*\(?\s*$/;

/** "Christmas (25/12)" is one day, told twice. */
export function withoutDaysAgain(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const told: PeriodPlace[] = [];
  for (const next of places) {
    const before = told.at(-1);
    const isSame = before?.period.from === next.period.from && before.period.to === next.period.to;
    if (isSame && ONLY_BRACKET.test(words.slice(before.to, next.from)))
      told[told.length - 1] = { ...before, to: next.to + (words[next.to] === ')' ? 1 : 0) };
    else told.push(next);
  }
  return told;
}

const GOES_UNTIL = new RegExp(`^\\s*(?:${UNTIL}|[-–])\\s*$`, 'i');
/** "Kati ya Agosti na Oktoba" */
const BETWEEN = /\b(?:kati\s+ya|between)\s+(?:mwezi\s+(?:wa\s+)?)?$/i;
const AND = /^\s*(?:na|and)\s*$/i;
const OR = /^\s*(?:au|or|ama)\s*$/i;

/** "Jana au juzi": on one of these days. */
function eitherDay(before: PeriodPlace, next: PeriodPlace, words: string): PeriodPlace | null {
  const days = [before.period, next.period].sort((a, b) => a.from.localeCompare(b.from));
  const [first, last] = days;
  const areBeside =
    first && last && days.every(({ from, to }) => from === to) && daysBetween(first.to, last.from) === 1;
  if (!areBeside || !OR.test(words.slice(before.to, next.from))) return null;
  const period = { from: first.from, to: last.to, name: `${before.period.name} au ${next.period.name}` };
  return { period, from: before.from, to: next.to };
}

/** "Wiki hii na ijayo": nothing of what is yet to come can be held against it. */
function withNext(before: PeriodPlace, next: PeriodPlace, words: string): PeriodPlace | null {
  const [first, last] = [before.period, next.period];
  const goesOn = last.from > businessDay() && addCalendarDays(first.to, 1) === last.from;
  if (!goesOn || !AND.test(words.slice(before.to, next.from))) return null;
  return {
    period: { from: first.from, to: last.to, name: `${first.name} na ${last.name}` },
    from: before.from,
    to: next.to,
  };
}

const HOLDS_AGAINST = /linganish|linganisho|\b(?:tofauti|difference|compar\w*|versus|vs)\b/i;
const OF_EACH = /\b(?:kila|each|every|per)\s+(?:siku|mwezi|wiki|moja|mmoja|day|month|week|one)\b/i;

/** "Kati ya Novemba na Desemba lini tulikusanya hela nyingi?" */
const ASKS_WHICH_TIME =
  /\b(?:lini|(?:mwezi|wiki|siku|mwaka)\s+(?:u?[iy]?pi|gani)|when|which(?:\s+(?:month|week|day|one|of))?)\b.*\b(?:zaidi|\w*ingi|sana|\w*kubwa|\w*dogo|\w*chache|more|most|less|least|better|best|worse|worst|higher|lower)\b/i;

/** "Tofauti kati ya Oktoba na Novemba", "kati ya juzi na jana, kila siku": each of them, and not all days from one to the other. */
function areApart({ period: first }: PeriodPlace, { period: last }: PeriodPlace, words: string): boolean {
  const areBeside = addCalendarDays(first.to, 1) === last.from || addCalendarDays(last.to, 1) === first.from;
  return HOLDS_AGAINST.test(words) || ASKS_WHICH_TIME.test(words) || (areBeside && OF_EACH.test(words));
}

/** "Septemba hadi Oktoba", "jumatatu mpaka ijumaa" */
export function withRanges(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const joined: PeriodPlace[] = [];
  for (const next of places) {
    const before = joined.at(-1);
    const isBetween =
      before !== undefined && AND.test(words.slice(before.to, next.from)) && BETWEEN.test(words.slice(0, before.from));
    if (isBetween && areApart(before, next, words)) {
      joined.push(next);
      continue;
    }
    // "Kati ya jana na juzi" begins with the later one.
    const isTurned = isBetween && addCalendarDays(next.period.to, 1) === before.period.from;
    const [first, last] = isTurned ? [next.period, before.period] : [before?.period, next.period];
    // Monday to Friday is a week that has gone.
    const from = first && first.from > last.to ? addCalendarDays(first.from, -7) : first?.from;
    const isRange = isBetween || GOES_UNTIL.test(words.slice(before?.to, next.from));
    if (before && first && from && from <= last.to && isRange) {
      const period = { from, to: last.to, name: `${from} – ${last.to}` };
      joined[joined.length - 1] = { period, from: before.from, to: next.to };
      continue;
    }
    const either = before && (eitherDay(before, next, words) ?? withNext(before, next, words));
    if (either) joined[joined.length - 1] = either;
    else joined.push(next);
  }
  return joined;
}
