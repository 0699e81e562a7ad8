import { fieldText } from '@/core/json/jsonRecord';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';

import { ymdFromUnknownDate } from './rowDates';

const MISSING = '-';

/**
 * A date for documents and money lists, or "-" if the value can't be a date. `formatDisplayDateOnly` in `rowDates.ts`,
 * for rows and cards, shows such a value unchanged.
 */
export function formatDisplayDateOnly(value: unknown): string {
  if (value instanceof Date) return ymdFromUnknownDate(value) ?? MISSING;
  const text = fieldText(value);
  if (readIsoDay(text)) return ymdFromUnknownDate(text) ?? MISSING;
  const date = new Date(parseTime(text));
  const year = date.getFullYear();
  return year >= 1990 && year <= 2100 ? date.toLocaleDateString(undefined, { dateStyle: 'medium' }) : MISSING;
}
