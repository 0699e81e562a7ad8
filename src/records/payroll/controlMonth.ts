import { businessDay } from '@/core/time/businessTime';
import { buildSetting } from '@/platform/buildConfig';

import { payrollMonthPeriod } from './payrollMonth';

/** The month that HR screens open with, and the day on which its second installment is due. */
export interface ControlMonth {
  /** YYYY-MM-01. */
  readonly start: string;
  readonly secondInstallmentOn: string;
}

/** The month set for this deployment, otherwise the current one. */
export function controlMonth(): ControlMonth {
  const period = payrollMonthPeriod(buildSetting('hrDefaultPayrollMonthStart')) ?? payrollMonthPeriod(businessDay());
  const { periodStart = '', monthEnd = '' } = period ?? {};
  const secondOn = buildSetting('hrDefaultSecondInstallmentOn');
  return { start: periodStart, secondInstallmentOn: payrollMonthPeriod(secondOn) ? secondOn : monthEnd };
}

/** When the second installment is due in the month of `day`, until the server sends the date. */
export function proposedSecondInstallment(day: string): string {
  const { start, secondInstallmentOn } = controlMonth();
  if (day.slice(0, 7) === start.slice(0, 7)) return secondInstallmentOn;
  return payrollMonthPeriod(day)?.monthEnd ?? secondInstallmentOn;
}
