import { fieldText } from '@/core/json/jsonRecord';
import { formatShortDate } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';

/** A date in a payment plan, such as "5 Mar 2026". Text that isn't a date stays as it is. */
export function formatPlanDate(value: unknown): string {
  const text = fieldText(value);
  const day = readIsoDay(text);
  return day ? formatShortDate(day) : text || '—';
}
