import { LONG_MONTHS, twoDigits } from '@/core/time/businessTime';

/** The payroll month around a day. Its days are written as YYYY-MM-DD. */
export interface PayrollMonthPeriod {
  /** Such as "March 2027". */
  readonly label: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  /** When the first installment is due, and the second one unless the month has a date of its own for it. */
  readonly fifteenth: string;
  readonly monthEnd: string;
}

/** Whether somebody has typed a payroll month to its end, as YYYY-MM. */
export function isWholeMonth(text: string): boolean {
  return /^\d{4}-\d\d$/.test(text);
}

/** Null for anything but a day of the calendar: a half-typed one has no month yet. */
export function payrollMonthPeriod(day: string): PayrollMonthPeriod | null {
  const [, year, month] = /^(\d{4})-(\d\d)-\d\d$/.exec(day) ?? [];
  if (!year || !month || !isCalendarDay(day)) return null;
  const lastDay = twoDigits(new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate());
  const dayOf = (text: string) => `${year}-${month}-${text}`;
  return {
    label: `${LONG_MONTHS[Number(month) - 1]} ${year}`,
    periodStart: dayOf('01'),
    periodEnd: dayOf(lastDay),
    fifteenth: dayOf('15'),
    monthEnd: dayOf(lastDay),
  };
}

/** 31 February would be read as a day in March. */
function isCalendarDay(day: string): boolean {
  const at = Date.parse(`${day}T00:00:00Z`);
  return !Number.isNaN(at) && new Date(at).toISOString().startsWith(day);
}
