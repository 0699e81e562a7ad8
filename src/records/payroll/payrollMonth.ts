import { LONG_MONTHS, padTwoDigits } from '@/core/time/businessTime';
import { isValidDate } from '@/core/time/calendarDays';

/** The payroll month that contains a day. All dates are YYYY-MM-DD. */
export interface PayrollMonthPeriod {
  /** Such as "March 2027". */
  readonly label: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  /** When the first installment is due. `monthEnd` is for the second, unless another date is set. */
  readonly fifteenth: string;
  readonly monthEnd: string;
}

/** True once the user has typed a complete month, as YYYY-MM. */
export function isCompleteMonth(text: string): boolean {
  return /^\d{4}-(0[1-9]|1[0-2])$/.test(text);
}

/** Null if `day` isn't a real date, for example while the user is typing. */
export function payrollMonthPeriod(day: string): PayrollMonthPeriod | null {
  const [, year, month] = /^(\d{4})-(\d\d)-\d\d$/.exec(day) ?? [];
  if (!year || !month || !isValidDate(day)) return null;
  const lastDay = padTwoDigits(new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate());
  const dayOf = (text: string) => `${year}-${month}-${text}`;
  return {
    label: `${LONG_MONTHS[Number(month) - 1]} ${year}`,
    periodStart: dayOf('01'),
    periodEnd: dayOf(lastDay),
    fifteenth: dayOf('15'),
    monthEnd: dayOf(lastDay),
  };
}
