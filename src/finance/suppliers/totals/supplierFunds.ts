import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { supplierDepositGap } from '@/records/suppliers/depositGap';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';

const AVAILABLE = fieldList('available_amount', 'available_balance');

/** Null if the server doesn't send the amount, because unknown funds aren't zero. */
export function readAvailableFunds(supplier: Row): number | null {
  const text = firstFilledText(supplier, AVAILABLE);
  return text === '' ? null : parseMoneyDigitsOnly(text);
}

type Rollups = ReadonlyMap<string, ExpenseTotals>;

/** Suppliers without expenses have no entry, and are owed nothing. */
export function getUnpaidBillTotal(supplier: Row, rollups: Rollups): number {
  return rollups.get(readSupplierId(supplier))?.unpaid ?? 0;
}

export interface DepositNeeds {
  readonly missing: number;
  readonly tooMuch: number;
}

/** Calculated for each supplier, because one supplier's money can't pay another's bills. */
export const calculateDepositNeeds = memoizeByObject((suppliers: readonly Row[]) =>
  memoizeByObject((rollups: Rollups): DepositNeeds => {
    const gaps = suppliers.map(
      (one) => supplierDepositGap(getUnpaidBillTotal(one, rollups), readAvailableFunds(one)) ?? 0,
    );
    const sum = (amounts: readonly number[]) => amounts.reduce((all, amount) => all + Math.max(0, amount), 0);
    return { missing: sum(gaps), tooMuch: sum(gaps.map((gap) => -gap)) };
  }),
);
