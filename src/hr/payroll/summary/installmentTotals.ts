import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { installmentPart, payClass, payExclusion } from '@/records/payroll/payEligibility';
import { moneyInt } from '@/records/payroll/payrollAmounts';
import type { PayrollPlanRow } from '@/records/payroll/planRow';
import type { SavedInstallmentFigures } from '@/records/payroll/savedInstallmentStatus';

import type { PayableBucket } from './payrollPlan';

export interface InstallmentTotals extends SavedInstallmentFigures {
  readonly planned: number;
  readonly plannedAmount: number;
  readonly calculated: number;
  readonly calculatedAmount: number;
  /** Employees who can't be paid, each with the reason. */
  readonly blocked: readonly string[];
}

/**
 * Totals of an installment over all its employees. Outstanding, planned and draft amounts come from the server if it
 * sends them.
 */
export function installmentTotals(
  rows: readonly PayrollPlanRow[],
  choice: InstallmentChoice,
  bucket: PayableBucket | null | undefined,
): InstallmentTotals {
  const sums = {
    due: 0,
    paid: 0,
    paidEmployees: 0,
    paidAmount: 0,
    partialEmployees: 0,
    partialPaid: 0,
    partialRemaining: 0,
    unpaidEmployees: 0,
    unpaidAmount: 0,
    outstanding: 0,
    planned: 0,
    plannedAmount: 0,
    calculated: 0,
    calculatedAmount: 0,
  };
  const blocked: string[] = [];
  for (const row of rows) {
    const installment = installmentPart(row, choice);
    if (!installment) continue;
    const kind = installment.amount === null ? 'blocked' : payClass(row, choice);
    const amount = moneyInt(installment.amount);
    const paid = Math.min(amount, moneyInt(installment.paid));
    const left = Math.max(0, amount - paid);
    if (kind === 'planned' || kind === 'calculated') {
      sums[kind] += 1;
      sums[`${kind}Amount`] += left;
    } else if (kind === 'blocked' || kind === 'other') {
      blocked.push(formatPayExclusion(row, choice));
    } else {
      sums.due += amount;
      sums.paid += paid;
      sums.outstanding += left;
      sums[`${kind}Employees`] += 1;
      if (kind === 'paid') sums.paidAmount += paid;
      if (kind === 'unpaid') sums.unpaidAmount += amount;
      if (kind === 'partial') {
        sums.partialPaid += paid;
        sums.partialRemaining += left;
      }
    }
  }
  return {
    ...sums,
    outstanding: bucket?.total ?? sums.outstanding,
    planned: bucket?.planned?.employees ?? sums.planned,
    plannedAmount: bucket?.planned?.total ?? sums.plannedAmount,
    calculated: bucket?.calculated?.employees ?? sums.calculated,
    calculatedAmount: bucket?.calculated?.total ?? sums.calculatedAmount,
    blocked,
  };
}

export function formatPayExclusion(row: PayrollPlanRow, choice: InstallmentChoice): string {
  return `${row.employeeCode} ${row.employeeName}: ${payExclusion(row, choice) || 'Excluded from payable.'}`;
}
