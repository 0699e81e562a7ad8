import { fieldText } from '@/core/json/jsonRecord';
import { SHORT_MONTHS } from '@/core/time/businessTime';

/** When a stage of a route was reached, by the clock on a wall in Tanzania. Without a time, only the day is known. */
export interface StageClock {
  /** YYYY-MM-DD. */
  readonly date: string;
  /** HH:MM. */
  readonly time: string | null;
}

const STAMP = /^(\d{4}-\d\d-\d\d)(?:$|([T ])(([01]\d|2[0-3]):[0-5]\d)(?::(\d\d))?)/;

/** Takes the clock as it is written, whatever zone stands behind it. */
export function readStageClock(value: unknown): StageClock | null {
  const [, date, separator, time, , seconds = '00'] = STAMP.exec(fieldText(value)) ?? [];
  if (!date) return null;
  // A database writes a day without a time as its midnight.
  const isOnlyDay = separator === ' ' && time === '00:00' && seconds === '00';
  return { date, time: time && !isOnlyDay ? time : null };
}

/** Such as "05 May 2026, 14:20 Tanzania". */
export function formatStageClock(value: unknown): string {
  const clock = readStageClock(value);
  if (!clock) return '';
  const [year, month, day] = clock.date.split('-');
  const date = `${day} ${SHORT_MONTHS[Number(month) - 1] ?? month} ${year}`;
  return clock.time ? `${date}, ${clock.time} Tanzania` : `${date} (Tanzania date)`;
}
