import { twoDigits } from '@/core/time/businessTime';
import { isCalendarDay } from '@/core/time/calendarDays';
import { monthNumber } from '@/records/documents/sheets/sheetDays';

const PRINTED = /^(\d{1,2})[/.-](\d{1,2}|[a-zéû]{3,9})[/.-](\d{4}|\d\d)$/i;

/** The day of a date as papers print it, with the day before the month; empty for what is no day. */
export function printedDay(text: string): string {
  const [, day, month = '', year = ''] = PRINTED.exec(text) ?? [];
  const number = Number(month) || monthNumber(month) || monthNumber(month.slice(0, 3));
  const fullYear = year.length === 2 ? `20${year}` : year;
  const iso = day ? `${fullYear}-${twoDigits(number)}-${twoDigits(Number(day))}` : text.slice(0, 10);
  return /^\d{4}-\d\d-\d\d$/.test(iso) && isCalendarDay(iso) ? iso : '';
}
