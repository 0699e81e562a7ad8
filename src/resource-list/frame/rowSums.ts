import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { hasUnreadableAmount } from '@/records/rowAmounts';
import type { RecordAmountReaders } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

export interface RowSums {
  /** Null when no row has an amount. */
  readonly amount: DualAmount | null;
  /** Null for records that aren't paid in parts. */
  readonly unpaid: DualAmount | null;
  /** Number of rows that the sums leave out, because their amounts can't be read. */
  readonly unreadable: number;
}

const sumsBy = memoizeByObject(({ readAmount, unpaid }: RecordAmountReaders) =>
  memoizeByObject(
    (rows: readonly Row[]): RowSums => ({
      amount: sumOf(rows, readAmount),
      unpaid: unpaid ? sumOf(rows, unpaid) : null,
      unreadable: rows.filter((row) => isNothing(readAmount(row)) && hasUnreadableAmount(row)).length,
    }),
  ),
);

/** Adds up the amounts of all rows. The result is cached, so views can ask for it whenever they are drawn. */
export function sumRows(rows: readonly Row[], money: RecordAmountReaders): RowSums {
  return sumsBy(money)(rows);
}

function isNothing(amount: DualAmount | null): boolean {
  return !amount || (amount.tzs === 0 && amount.usd === 0);
}

function sumOf(rows: readonly Row[], amountOf: (row: Row) => DualAmount | null): DualAmount | null {
  const amounts = rows.flatMap((row) => amountOf(row) ?? []);
  return amounts.length === 0 ? null : amounts.reduce((a, b) => ({ tzs: a.tzs + b.tzs, usd: a.usd + b.usd }));
}
