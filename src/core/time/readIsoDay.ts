import { fieldText } from '@/core/json/jsonRecord';

/** The YYYY-MM-DD at the beginning of a date or time stamp from the server. Empty if there is none. */
export function readIsoDay(value: unknown): string {
  return /^\d{4}-\d\d-\d\d/.exec(fieldText(value))?.[0] ?? '';
}
