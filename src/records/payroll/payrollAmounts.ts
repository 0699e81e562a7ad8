import { formatMoneyWhole } from '@/core/money/moneyText';

/** Rounds to whole shillings. For sums: a missing amount counts as 0. */
export function moneyInt(amount: number | null | undefined): number {
  return Math.round(amount ?? 0);
}

/** Payroll screens never show a missing amount as 0. */
export function formatPayrollAmount(amount: number | null | undefined): string {
  return amount === null || amount === undefined ? 'Not configured' : formatMoneyWhole(amount);
}

export function sumWholeShillings<Row>(
  rows: readonly Row[],
  readAmount: (row: Row) => number | null | undefined,
): number {
  return rows.reduce((sum, row) => sum + moneyInt(readAmount(row)), 0);
}
