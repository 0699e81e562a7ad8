import { daysBetween } from '@/assistant/answers/reading/days';
import { businessDay, LONG_MONTHS, twoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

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

/** What a pattern has found, and its groups. */
export type Found = readonly (string | undefined)[];

/** How people write a time, and which days that means. */
export type PeriodForm = readonly [written: RegExp, read: (found: Found, today: string) => Period | null];

export function weekOf(day: string, name: string): Period {
  const sinceMonday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;
  const from = addCalendarDays(day, -sinceMonday);
  return { from, to: addCalendarDays(from, 6), name };
}

export function monthOf(year: number, month: number, name = `${LONG_MONTHS[month - 1]} ${year}`): Period {
  const first = `${year}-${twoDigits(month)}`;
  return { from: `${first}-01`, to: `${first}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`, name };
}

export function thisMonth(): Period {
  const today = businessDay();
  return monthOf(Number(today.slice(0, 4)), Number(today.slice(5, 7)), 'mwezi huu');
}

export const isMonth = ({ from, to }: Period) =>
  from.endsWith('-01') && addCalendarDays(to, 1).endsWith('-01') && from.slice(0, 7) === to.slice(0, 7);

/** What a month, a week or a day is held against. */
export function periodBefore(period: Period): Period {
  const { from, to } = period;
  const lastDay = addCalendarDays(from, -1);
  const [year, month] = [Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7))];
  if (isMonth(period)) return monthOf(year, month);
  const before = { from: addCalendarDays(from, -daysBetween(from, to) - 1), to: lastDay };
  return { ...before, name: before.from === before.to ? lastDay : `${before.from} – ${lastDay}` };
}

export const yearOf = (year: number, name: string): Period => ({ from: `${year}-01-01`, to: `${year}-12-31`, name });

export function lastDays(days: number, name = `siku ${days} zilizopita`): Period {
  const today = businessDay();
  return { from: addCalendarDays(today, -days), to: today, name };
}

export const LONG_AGO = '2000-01-01';

/** All days that there are. */
export const untilToday = (name = 'hadi leo'): Period => ({ from: LONG_AGO, to: businessDay(), name });
/** "Mpaka sasa", "hadi leo": it chooses no days, and "tangu mwanzo" wants all of them. */
export const isUntilToday = (period: Period) => period.from === LONG_AGO && period.name === untilToday().name;

/** How long something has lasted, and not when it was. */
export const isAge = ({ name }: Period) => name.startsWith('zaidi ya') || name.endsWith('au zaidi');

/** "Mwezi uliopita", "jana" */
export const COUNTED_BACK = /^(?:mwezi|wiki|mwaka|robo|siku|jana|juzi)\b/;

/** "Zinazoisha Januari" means the next one, and no month that has gone by. */
export function nextSuch(period: Period): Period {
  if (period.to >= businessDay() || COUNTED_BACK.test(period.name)) return period;
  const nextYear = (day: string) => `${Number(day.slice(0, 4)) + 1}${day.slice(4)}`;
  return {
    from: nextYear(period.from),
    to: nextYear(period.to),
    name: period.name.replace(/\b20\d{2}\b/g, (year) => `${Number(year) + 1}`),
  };
}
