import { businessDay } from '@/core/time/businessTime';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

export const WHOLE_MONTH = /^\d{4}-\d\d$/;

export function monthInWords(month: string): string {
  return payrollMonthPeriod(`${month}-01`)?.label ?? month;
}

/** YYYY-MM, some months on; the present one when there is none to count from. */
export function shiftMonth(month: string, by: number): string {
  const [year = 0, number = 0] = month.split('-').map(Number);
  if (!WHOLE_MONTH.test(month)) return businessDay().slice(0, 7);
  return new Date(Date.UTC(year, number - 1 + by, 1)).toISOString().slice(0, 7);
}
