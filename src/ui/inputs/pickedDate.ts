import { businessDay } from '@/core/time/businessTime';

const DATE = /^\d{4}-\d{2}-\d{2}$/;

/** The field's date, or the company's today. The time is noon, so that clock changes can't shift the day. */
export function getInitialCalendarDate(value: string): Date {
  const [year, month, day] = value.trim().split('-').map(Number);
  if (year && month && day) {
    const date = new Date(year, month - 1, day, 12);
    if (!Number.isNaN(date.getTime())) return date;
  }
  return getInitialCalendarDate(businessDay());
}

/** A typed date wins over the picked one. Null means that neither is a valid date. */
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
