import { twoDigits } from './businessTime';

/** In the device's own time zone. */
export function formatLocalYmd(date: Date): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

export function localTodayYmd(): string {
  return formatLocalYmd(new Date());
}
