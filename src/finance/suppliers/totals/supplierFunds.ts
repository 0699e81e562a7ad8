import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { supplierDepositGap } from '@/records/suppliers/depositGap';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';

const AVAILABLE = fieldList('available_amount', 'available_balance');

/** Null where the server doesn't say: unknown funds are not zero. */
export function availableFunds(supplier: Row): number | null {
  const text = firstFilledText(supplier, AVAILABLE);
  return text === '' ? null : parseMoneyDigitsOnly(text);
}

type Rollups = ReadonlyMap<string, ExpenseTotals>;

/** A supplier without expenses has no entry among the sums, and owes nothing. */
export function unpaidBills(supplier: Row, rollups: Rollups): number {
  return rollups.get(readSupplierId(supplier))?.unpaid ?? 0;
}

export interface DepositNeeds {
  readonly missing: number;
  readonly tooMuch: number;
}

/** Supplier by supplier: the money of one pays no other's bills. */
export const depositNeeds = oncePer((suppliers: readonly Row[]) =>
  oncePer((rollups: Rollups): DepositNeeds => {
    const gaps = suppliers.map((one) => supplierDepositGap(unpaidBills(one, rollups), availableFunds(one)) ?? 0);
    const sum = (amounts: readonly number[]) => amounts.reduce((all, amount) => all + Math.max(0, amount), 0);
    return { missing: sum(gaps), tooMuch: sum(gaps.map((gap) => -gap)) };
  }),
);
