import { fieldText } from '@/core/json/jsonRecord';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { formatStageClock, readStageClock } from '@/records/tracking/stageClock';

const DAY_MS = 24 * 60 * 60 * 1000;

/** When a stage was reached, as a text for exports. Starts with the date if it is known. */
export function exportStageStamp(clock: unknown, date: unknown): string {
  const { date: day, time } = readStageClock(date) ?? { date: readIsoDay(date), time: null };
  if (time) return `${day} ${time} Tanzania`;
  const written = fieldText(clock);
  if (day) return written.startsWith(day) ? written : day;
  return formatStageClock(clock) || written || formatStageClock(date);
}

/** Number of days between two dates, in either order. "0" if a date is missing. */
export function daysBetween(from: string, to: string): string {
  const days = Math.abs(parseTime(readIsoDay(to)) - parseTime(readIsoDay(from))) / DAY_MS;
  return String(Math.round(days || 0));
}

/** Such as "3 days". A dash if a date is missing. */
export function idleLabel(from: string, to: string): string {
  if (!readIsoDay(from) || !readIsoDay(to)) return '—';
  const days = daysBetween(from, to);
  return days === '1' ? '1 day' : `${days} days`;
}
