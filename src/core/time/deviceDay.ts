import { padTwoDigits } from './businessTime';

/** In the device's own time zone. */
export function formatLocalYmd(date: Date): string {
  return `${date.getFullYear()}-${padTwoDigits(date.getMonth() + 1)}-${padTwoDigits(date.getDate())}`;
}

export function localTodayYmd(): string {
  return formatLocalYmd(new Date());
}
