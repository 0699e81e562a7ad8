import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';

import { INSTALLMENT_NAMES, type InstallmentChoice } from './installmentNames';
import { identityHold, installmentMismatch, type PayFact } from './payFacts';
import { moneyInt } from './payrollAmounts';

/** One installment of one employee in the employee list, in whole shillings. */
export interface InstallmentCell {
  readonly kind: InstallmentChoice;
  readonly label: string;
  readonly dueOn: string;
  readonly scheduled: number;
  readonly paid: number;
  readonly remaining: number;
  readonly status: 'zero' | 'paid' | 'outstanding';
}

export interface InstallmentDueDates {
  readonly fifteenth: string;
  /** Due date of the second installment, and of a monthly salary. */
  readonly monthEnd: string;
}

/** The 15th is always shown. The month end gives way to a monthly salary if it has no amount. */
export function payrollCardInstallments(
  fact: PayFact | undefined,
  due: InstallmentDueDates,
): readonly InstallmentCell[] {
  const cells = [
    cellOf('15th', due.fifteenth, fact?.fifteenth, fact?.fifteenthPaid),
    cellOf('Month end', due.monthEnd, fact?.monthEnd, fact?.monthEndPaid),
    cellOf('Monthly', due.monthEnd, fact?.monthly, fact?.monthlyPaid),
  ];
  const isMonthly = moneyInt(fact?.monthly) > 0;
  return cells.filter(({ kind, scheduled, paid }) => {
    if (kind === '15th' || scheduled > 0 || paid > 0) return true;
    return kind === 'Month end' && !isMonthly;
  });
}

function cellOf(kind: InstallmentChoice, dueOn: string, amount?: number | null, alreadyPaid?: number): InstallmentCell {
  const scheduled = moneyInt(amount);
  const paid = moneyInt(alreadyPaid);
  const remaining = Math.max(0, scheduled - paid);
  const status = scheduled <= 0 ? 'zero' : remaining > 0 ? 'outstanding' : 'paid';
  return { kind, label: INSTALLMENT_NAMES[kind].name, dueOn, scheduled, paid, remaining, status };
}

/** What the user can do with an installment. For "blocked", `next` says why and what to do. */
export type InstallmentAction =
  | { readonly kind: 'pay' | 'receipt'; readonly installment: InstallmentChoice; readonly label: string }
  | { readonly kind: 'blocked'; readonly label: string; readonly next: string };

export function payrollCardAction(
  canPay: boolean,
  fact: PayFact | undefined,
  cell: InstallmentCell,
): InstallmentAction {
  if (cell.status === 'zero') return blocked('Zero', 'A zero installment cannot be paid.');
  if (cell.status === 'paid') return { kind: 'receipt', installment: cell.kind, label: 'Receipt' };
  if (!canPay) {
    return blocked(
      'Pay not permitted',
      'Recording a salary payment needs payroll payment permission, not salary edit.',
    );
  }
  const hold = identityHold(fact);
  if (hold.held) return blocked(hold.label, `${hold.next} ${hold.resolve}`);
  if (installmentMismatch(fact)) {
    return blocked('Does not match take-home', 'Open payroll details. Salaries were not rewritten.');
  }
  return { kind: 'pay', installment: cell.kind, label: 'Pay' };
}

function blocked(label: string, next: string): InstallmentAction {
  return { kind: 'blocked', label, next };
}

export function installmentCellCopy({ status, scheduled, paid, remaining }: InstallmentCell) {
  if (status === 'zero') return { amount: '—', detail: 'Zero' };
  const amount = formatMoneyWhole(scheduled);
  if (status === 'paid') return { amount, detail: 'Paid' };
  const left = formatWhole(remaining);
  return { amount, detail: paid > 0 ? `Paid ${formatWhole(paid)} · left ${left}` : `Left ${left}` };
}

export function nameColumnFields(fullName: string, code: string, jobTitle: string, isArchived: boolean) {
  return {
    title: fullName,
    subtitle: `${code} · ${jobTitle.trim() || 'No position'}${isArchived ? ' · Archived' : ''}`,
  };
}

/** Narrow windows show cards instead of a table. */
export function payrollListMode(windowWidth: number): 'phone' | 'table' {
  return windowWidth < 700 ? 'phone' : 'table';
}
