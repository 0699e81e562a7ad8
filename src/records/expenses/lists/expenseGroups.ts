import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareTexts } from '@/core/text/compareTexts';

import { readExpenseRowTotalTzs } from '@/records/expenses/expense';
import { readExpenseRowPayee, readExpenseRowTruck } from '@/records/expenses/expenseNames';
import { readExpenseSupplierId, readExpenseSupplierName } from '@/records/expenses/expensePayment';

export interface ExpenseGroup<Expense extends JsonRecord = JsonRecord> {
  readonly key: string;
  readonly label: string;
  readonly rows: readonly Expense[];
  readonly count: number;
  readonly totalTzs: number;
}

const NO_KEY = '—';

/** The group with the most expenses comes first. `labelOf` also gets the group's first expense. */
export function groupExpensesByKey<Expense extends JsonRecord>(
  expenses: readonly Expense[],
  keyOf: (expense: Expense) => string,
  labelOf: (key: string, first: Expense) => string = (key) => key,
): readonly ExpenseGroup<Expense>[] {
  const groups = new Map<string, { label: string; rows: Expense[]; totalTzs: number }>();
  for (const expense of expenses) {
    const key = keyOf(expense) || NO_KEY;
    let group = groups.get(key);
    if (!group) {
      group = { label: labelOf(key, expense), rows: [], totalTzs: 0 };
      groups.set(key, group);
    }
    group.rows.push(expense);
    group.totalTzs += readExpenseRowTotalTzs(expense);
  }
  return [...groups]
    .map(([key, group]) => ({ key, ...group, count: group.rows.length }))
    .sort((a, b) => b.count - a.count || compareTexts(a.label, b.label));
}

export function groupSupplierExpensesByTruck<Expense extends JsonRecord>(
  expenses: readonly Expense[],
): readonly ExpenseGroup<Expense>[] {
  return groupExpensesByKey(expenses, readExpenseRowTruck, (truck) => (truck === NO_KEY ? 'No truck' : truck));
}

const payeeOf = memoizeByObject(readExpenseRowPayee);

export function groupTruckExpensesBySupplier<Expense extends JsonRecord>(
  expenses: readonly Expense[],
): readonly ExpenseGroup<Expense>[] {
  return groupExpensesByKey(expenses, payeeOf, (payee, first) => {
    if (payee === NO_KEY) return 'No supplier / bank recorded';
    return readExpenseSupplierName(first) || readExpenseSupplierId(first) ? payee : `Bank: ${payee}`;
  });
}
