import { businessDay } from '@/core/time/businessTime';
import { isCompleteMonth, payrollMonthPeriod } from '@/records/payroll/payrollMonth';

export function formatPayrollMonth(month: string): string {
  return payrollMonthPeriod(`${month}-01`)?.label ?? month;
}

/** Adds `by` months to a month (YYYY-MM). Returns the current month if `month` is incomplete. */
export function shiftMonth(month: string, by: number): string {
  const [year = 0, number = 0] = month.split('-').map(Number);
  if (!isCompleteMonth(month)) return businessDay().slice(0, 7);
  return new Date(Date.UTC(year, number - 1 + by, 1)).toISOString().slice(0, 7);
}
