import { businessDay } from '@/core/time/businessTime';

const DATE = /^\d{4}-\d{2}-\d{2}$/;

/** The day on which a calendar opens: the field's own, or the company's today. Noon keeps it clear of clock changes. */
export function calendarStart(value: string): Date {
  const [year, month, day] = value.trim().split('-').map(Number);
  if (year && month && day) {
    const date = new Date(year, month - 1, day, 12);
    if (!Number.isNaN(date.getTime())) return date;
  }
  return calendarStart(businessDay());
}

/** What a date sheet hands over: a typed date goes before the picked one. Null: neither is a date. */
export function commitPickedDate(
  typedText: string,
  pickedText: string,
  allowEmpty: boolean,
  fallback: string,
): string | null {
  const typed = typedText.trim();
  const date = DATE.test(typed) ? typed : pickedText.trim();
  if (date) return DATE.test(date) ? date : null;
  return allowEmpty ? '' : fallback;
}
