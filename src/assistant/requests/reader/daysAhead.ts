/*
 * Moves a period that was read as past to its next occurrence, for messages that ask about what is
 * still to come. `looksAhead` decides that for the whole message, and `dayAhead` then treats a
 * single period: it tries a span ending today, a month or open span long past, a bare day of the
 * month and last a weekday. The first that fits wins, and a period that fits none comes back
 * unchanged. Dates are ISO text, so comparing the strings compares the days.
 */
import { daysBetween } from '@/assistant/answers/reading/days';
import type { PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import { isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { textWords } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';

const TO_COME: readonly Meaning[] = ['tasks', 'expiring', 'leave', 'returning'];

const WEEK = 7;

/** "Kabla ya Jumatatu" has no first day. */
const isUntil = ({ from, to }: PeriodPlace['period']) => from < to && from.endsWith('-01-01') && from < '2001';

/** "Nina miadi gani Ijumaa?" asks for the next one. */
function weekdayAhead({ period, from, to }: PeriodPlace, words: string): PeriodPlace['period'] {
  const isPast = (period.from === period.to || isUntil(period)) && period.to < businessDay();
  const isNamed = textWords(words.slice(from, to)).some(({ word }) => isWeekday(word));
  // On Wednesday 2024-05-15, an "Ijumaa" read as 2024-05-10 becomes 2024-05-17. A word such as
  // "last" or "iliyopita" within the 12 characters after the name keeps the past day.
  if (!isPast || !isNamed || /\b(?:iliyopita|last|jana)\b/i.test(words.slice(to, to + 12))) return period;
  const day = addCalendarDays(period.to, WEEK);
  const name = period.name.replace(/[\d-]{10}/, (said) => addCalendarDays(said, WEEK));
  return { from: isUntil(period) ? period.from : day, to: day, name };
}

const HALF_A_YEAR = 183;

/** In December, the papers that expire in January, or before the 4th of January, do so next month. */
function yearAhead({ period, from, to }: PeriodPlace, words: string): PeriodPlace['period'] | null {
  // On 2024-12-10, January 2024 ended more than 183 days ago and becomes January 2025; on
  // 2024-03-10 it would stay. A year typed in four digits keeps the period too.
  const isLongPast = addCalendarDays(period.to, HALF_A_YEAR) < businessDay();
  const isMonth = period.from.endsWith('-01') && period.from.slice(0, 7) === period.to.slice(0, 7);
  if (!isLongPast || !(isMonth || isUntil(period)) || period.from === period.to || /\d{4}/.test(words.slice(from, to)))
    return null;
  const year = period.to.slice(0, 4);
  // An open span that starts in 2000 doesn't hold the year of its end in `from`, so its start
  // stays put while `to` moves on.
  const inNextYear = (text: string) => text.replace(year, `${Number(year) + 1}`);
  return { from: inNextYear(period.from), to: inNextYear(period.to), name: inNextYear(period.name) };
}

const THESE = /\b(?:hiz?i|these)\b/i;

/** "Zinazoisha wiki mbili hizi": those that begin today */
function theseAhead({ period, from, to }: PeriodPlace, words: string): PeriodPlace['period'] | null {
  const today = businessDay();
  if (period.to !== today || period.from === today || !THESE.test(words.slice(from, to))) return null;
  const last = addCalendarDays(today, daysBetween(period.from, today));
  return { from: today, to: last, name: `hadi ${last}` };
}

const ONLY_DAY = /\btarehe\s+\d{1,2}$/i;

/** "Zinazoisha hadi tarehe 31": the next one. */
export function dayAhead(place: PeriodPlace, words: string): PeriodPlace['period'] {
  const { period, from, to } = place;
  const ahead = theseAhead(place, words) ?? yearAhead(place, words);
  if (ahead) return ahead;
  const today = businessDay();
  // This month with the day that was asked: on 2024-05-15, 2024-04-20 becomes 2024-05-20. Day 10
  // would give 2024-05-10, which is over, so that period goes on to the weekday check.
  const next = today.slice(0, 8) + period.to.slice(8);
  if (period.to >= today || next < today || !ONLY_DAY.test(words.slice(from, to))) return weekdayAhead(place, words);
  return { from: period.from === period.to ? next : period.from, to: next, name: period.name.replace(period.to, next) };
}

/** Whether it asks for what is still to come. */
export function looksAhead(words: string): boolean {
  return textWords(words).some((_, at, all) => {
    const said = meaningAt(all.slice(at).map(({ word }) => word))?.says;
    return said !== undefined && said !== null && TO_COME.includes(said);
  });
}
