import { padTwoDigits } from '@/core/time/businessTime';
import { isValidDate } from '@/core/time/calendarDays';

const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec'];
const PRINTED = /^(\d{1,2})[/.-](\d{1,2}|[a-z]{3,9})[/.-](\d{4}|\d\d)$/i;

/** YYYY-MM-DD for a date with the day before the month. Empty for any other text. */
export function readPrintedDate(text: string): string {
  const [, day, month = '', year = ''] = PRINTED.exec(text) ?? [];
  const number = Number(month) || MONTHS.indexOf(month.slice(0, 3).toLowerCase()) + 1;
  const fullYear = year.length === 2 ? `20${year}` : year;
  const iso = day ? `${fullYear}-${padTwoDigits(number)}-${padTwoDigits(Number(day))}` : text.slice(0, 10);
  return /^\d{4}-\d\d-\d\d$/.test(iso) && isValidDate(iso) ? iso : '';
}
