import { businessDay } from '@/core/time/businessTime';
import { getBuildSetting } from '@/platform/buildConfig';

import { payrollMonthPeriod } from './payrollMonth';

/** The month that HR screens open with, and the day on which its second installment is due. */
export interface DefaultPayrollMonth {
  /** YYYY-MM-01. */
  readonly start: string;
  readonly secondInstallmentOn: string;
}

/** The month set for this deployment, otherwise the current one. */
export function getDefaultPayrollMonth(): DefaultPayrollMonth {
  const period = payrollMonthPeriod(getBuildSetting('hrDefaultPayrollMonthStart')) ?? payrollMonthPeriod(businessDay());
  const { periodStart = '', monthEnd = '' } = period ?? {};
  const secondOn = getBuildSetting('hrDefaultSecondInstallmentOn');
  return { start: periodStart, secondInstallmentOn: payrollMonthPeriod(secondOn) ? secondOn : monthEnd };
}

/** When the second installment is due in the month of `day`, until the server sends the date. */
export function defaultSecondInstallmentDate(day: string): string {
  const { start, secondInstallmentOn } = getDefaultPayrollMonth();
  if (day.slice(0, 7) === start.slice(0, 7)) return secondInstallmentOn;
  return payrollMonthPeriod(day)?.monthEnd ?? secondInstallmentOn;
}
