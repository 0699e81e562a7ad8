import { businessDay } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { readGpsFixTime } from '@/records/tracking/gpsFixAge';

const DAY_MS = 24 * 60 * 60 * 1000;
const HOUR_MS = 60 * 60 * 1000;

export function isToday(period: { readonly from: string; readonly to: string } | undefined): boolean {
  return period?.from === businessDay() && period.to === businessDay();
}

/** Full days from one date to another. Negative if the second date is earlier, and 0 if either isn't a date. */
export function daysBetween(from: string, to: string): number {
  const days = Math.floor((dayTime(to) - dayTime(from)) / DAY_MS);
  return Number.isFinite(days) ? days : 0;
}

export function isoDaysAgo(date: string, days: number): string {
  const time = dayTime(date) - days * DAY_MS;
  return Number.isFinite(time) ? new Date(time).toISOString().slice(0, 10) : date;
}

function dayTime(date: string): number {
  const day = date.slice(0, 10);
  return /^\d{4}-\d\d-\d\d$/.test(day) ? parseTime(day) : Number.NaN;
}

/** Returns null if the text isn't a valid time. */
export function hoursSince(time: string | undefined): number | null {
  const hours = (Date.now() - readGpsFixTime(time)) / HOUR_MS;
  return Number.isFinite(hours) ? Math.max(0, hours) : null;
}
