import { formatMoneyWhole } from '@/core/money/moneyText';

/** Rounds to whole shillings. For sums: a missing amount counts as 0. */
export function moneyInt(amount: number | null | undefined): number {
  return Math.round(amount ?? 0);
}

/** Payroll screens never show a missing amount as 0. */
export function payrollMoney(amount: number | null | undefined): string {
  return amount === null || amount === undefined ? 'Not configured' : formatMoneyWhole(amount);
}

export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => number | null | undefined): number {
  return rows.reduce((sum, row) => sum + moneyInt(amountOf(row)), 0);
}

/** "1 employee", "2 employees". */
export function countWithNoun(count: number, word: string): string {
  return `${count} ${word}${count === 1 ? '' : 's'}`;
}
