import { parseTime } from './parseTime';

const DAY_MS = 24 * 60 * 60 * 1000;

/** Returns an empty text if `date` isn't a YYYY-MM-DD. */
export function addCalendarDays(date: string, days: number): string {
  const start = /^\d{4}-\d\d-\d\d$/.test(date) ? parseTime(date) : Number.NaN;
  return Number.isNaN(start) ? '' : new Date(start + days * DAY_MS).toISOString().slice(0, 10);
}

/** False for days that don't exist, such as 31 February. */
export function isValidDate(day: string): boolean {
  const time = parseTime(`${day}T00:00:00Z`);
  return Number.isFinite(time) && new Date(time).toISOString().startsWith(day);
}
