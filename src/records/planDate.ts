import { fieldText } from '@/core/json/jsonRecord';
import { SHORT_MONTHS } from '@/core/time/businessTime';

/** A day of a payment plan, such as "5 Mar 2026". What is no day stays as it came. */
export function formatPlanDate(value: unknown): string {
  const text = fieldText(value);
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(text) ?? [];
  if (!year) return text || '—';
  return `${Number(day)} ${SHORT_MONTHS[Number(month) - 1] ?? month} ${year}`;
}
