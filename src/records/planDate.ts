import { fieldText } from '@/core/json/jsonRecord';
import { readableDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';

/** A date in a payment plan, such as "5 Mar 2026". Text that isn't a date stays as it is. */
export function formatPlanDate(value: unknown): string {
  const text = fieldText(value);
  const day = leadingDay(text);
  return day ? readableDay(day) : text || '—';
}
