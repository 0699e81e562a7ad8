import { twoDigits } from './businessTime';

/** The day of a moment on the device's own calendar, as YYYY-MM-DD. */
export function formatLocalYmd(date: Date): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

export function localTodayYmd(): string {
  return formatLocalYmd(new Date());
}
