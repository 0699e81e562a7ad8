import { formatWhole } from '@/core/money/moneyText';

import { isApprovedStage } from './payFacts';
import { moneyInt, sumWholeShillings } from './payrollAmounts';
import type { PayrollPlanRow } from './planRow';

/** Compares an employee's installments with the month's take-home pay. Unknown figures are null. */
export interface InstallmentReconciliation {
  readonly scheduledTotal: number | null;
  readonly paid: number;
  readonly outstandingScheduled: number | null;
  /** Take-home pay minus the installments. */
  readonly unscheduled: number | null;
  /** Explains the difference. Empty if there is none. */
  readonly warning: string;
  /** Only shown as a suggestion. Nothing saves it. */
  readonly proposed: { readonly fifteenth: number; readonly monthEnd: number; readonly total: number } | null;
}

export function installmentReconciliation(
  row: Pick<PayrollPlanRow, 'monthlyNet' | 'paidTotal' | 'installments' | 'stage'>,
): InstallmentReconciliation {
  const { monthlyNet, installments } = row;
  const scheduledTotal = wholeSum(installments.map(({ amount }) => amount));
  const unscheduled = monthlyNet === null || scheduledTotal === null ? null : monthlyNet - scheduledTotal;
  const first = installments.find(({ label }) => /15th/i.test(label))?.amount ?? null;
  const isProposed = unscheduled && monthlyNet !== null && first !== null && monthlyNet >= first;
  return {
    scheduledTotal,
    paid: row.paidTotal === null ? sumWholeShillings(installments, ({ paid }) => paid) : moneyInt(row.paidTotal),
    outstandingScheduled: wholeSum(installments.map(({ remaining }) => remaining)),
    unscheduled,
    warning: unscheduled
      ? `Scheduled installments ${formatWhole(scheduledTotal ?? 0)} differ from monthly net ${formatWhole(monthlyNet ?? 0)}${
          isApprovedStage(row.stage)
            ? '. This approved plan was not rewritten.'
            : `. The difference ${formatWhole(Math.abs(unscheduled))} is unscheduled, not paid.`
        }`
      : '',
    proposed: isProposed ? { fifteenth: first, monthEnd: monthlyNet - first, total: monthlyNet } : null,
  };
}

/** The sum, or null if one of the amounts isn't known. */
function wholeSum(amounts: readonly (number | null)[]): number | null {
  return amounts.reduce((sum, amount) => (sum === null || amount === null ? null : sum + amount), 0);
}
