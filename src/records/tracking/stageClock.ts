import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { SHORT_MONTHS } from '@/core/time/businessTime';

/** When a route reached a stage, in Tanzanian time. `time` is null if only the day is known. */
export interface StageClock {
  /** YYYY-MM-DD. */
  readonly date: string;
  /** HH:MM. */
  readonly time: string | null;
}

const STAMP = /^(\d{4}-\d\d-\d\d)(?:$|([T ])(([01]\d|2[0-3]):[0-5]\d)(?::(\d\d))?)/;

/** Reads date and time as they are written, and ignores a time zone after them. */
export function readStageClock(value: unknown): StageClock | null {
  const text = value instanceof Date ? writtenStamp(value) : fieldText(value);
  const [, date, separator, time, , seconds = '00'] = STAMP.exec(text) ?? [];
  if (!date) return null;
  // Databases store a date without a time as midnight.
  const isOnlyDay = separator === ' ' && time === '00:00' && seconds === '00';
  return { date, time: time && !isOnlyDay ? time : null };
}

function writtenStamp(date: Date): string {
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().replace('T', ' ');
}

/** Joins a typed date and time for a request. The time may be missing. */
export function combineStageInput(date: string, time: string): string {
  return date.trim() && joinFilled([date.trim(), time.trim()], 'T');
}

/** Such as "05 May 2026, 14:20 Tanzania". */
export function formatStageClock(value: unknown): string {
  const clock = readStageClock(value);
  if (!clock) return '';
  const [year, month, day] = clock.date.split('-');
  const date = `${day} ${SHORT_MONTHS[Number(month) - 1] ?? month} ${year}`;
  return clock.time ? `${date}, ${clock.time} Tanzania` : `${date} (Tanzania date)`;
}
