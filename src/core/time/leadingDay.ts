import { fieldText } from '@/core/json/jsonRecord';

/** The YYYY-MM-DD that a date or a time stamp of the server begins with, or an empty text. */
export function leadingDay(value: unknown): string {
  return /^\d{4}-\d\d-\d\d/.exec(fieldText(value))?.[0] ?? '';
}
