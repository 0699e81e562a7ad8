import type { JsonRecord } from '@/core/json/jsonRecord';

import { parseMoneyDigitsOnly, readAmount } from '../rowAmounts';
import { readExpense, readExpensePaid, readExpenseRowTotalTzs, readExpenseUnpaid } from './expense';
import { routeExpenseUnpaidBalanceTzs } from './expenseBalance';

/** In whole shillings, for one expense or the sum of many. */
export interface ExpenseTotals {
  readonly total: number;
  readonly paid: number;
  /** Negative if too much was paid. */
  readonly unpaid: number;
}

export type ExpensePaymentFilter = 'all' | 'unpaid' | 'paid';

export function rollupExpenseRowAmounts(expense: JsonRecord): ExpenseTotals {
  const total = Math.max(0, readExpenseRowTotalTzs(expense)) || Math.max(0, readAmount(expense) ?? 0);
  const paid = parseMoneyDigitsOnly(readExpensePaid(expense));
  const stored = readExpenseUnpaid(expense);
  const isStoredSound = stored !== null && (stored >= 0 || total === 0);
  return { total, paid, unpaid: isStoredSound ? Math.round(stored) : total - paid };
}

/** Null without any expenses, because we don't know that the total is 0. */
export function rollupSupplierExpenseRows(expenses: readonly JsonRecord[]): ExpenseTotals | null {
  if (expenses.length === 0) return null;
  return expenses.map(rollupExpenseRowAmounts).reduce((sum, { total, paid, unpaid }) => ({
    total: sum.total + total,
    paid: sum.paid + paid,
    unpaid: sum.unpaid + unpaid,
  }));
}

export function expenseOverpaymentTzs(expense: JsonRecord): number {
  const { total, paid, unpaid } = rollupExpenseRowAmounts(expense);
  if (unpaid < 0) return -unpaid;
  return total > 0 ? Math.max(0, paid - total) : 0;
}

export function isExpenseOverpaid(expense: JsonRecord): boolean {
  return expenseOverpaymentTzs(expense) > 0;
}

export function sumExpenseOverpaymentTzs(expenses: readonly JsonRecord[]): number {
  return expenses.reduce((sum, expense) => sum + expenseOverpaymentTzs(expense), 0);
}

/** Amounts as in reports: paying too much for one expense doesn't lower what is unpaid of the others. */
export function withOverpayments<Expense extends JsonRecord>(expenses: readonly Expense[]): readonly Expense[] {
  if (!expenses.some((expense) => (readExpenseUnpaid(expense) ?? 0) < 0)) return expenses;
  return expenses.map((expense) => {
    const unpaid = routeExpenseUnpaidBalanceTzs(expense);
    return { ...expense, unpaid_amount: unpaid, overpaid_amount: expenseOverpaymentTzs(expense) };
  });
}

export function expenseRowIsUnpaid(expense: JsonRecord): boolean {
  return rollupExpenseRowAmounts(expense).unpaid > 0;
}

export function expenseRowIsFullyPaid(expense: JsonRecord): boolean {
  const { paid, unpaid } = rollupExpenseRowAmounts(expense);
  return paid > 0 && unpaid <= 0;
}

export function filterSupplierExpensesByPayStatus<Expense extends JsonRecord>(
  expenses: readonly Expense[],
  status: ExpensePaymentFilter,
): readonly Expense[] {
  if (status === 'all') return expenses;
  return expenses.filter(status === 'unpaid' ? expenseRowIsUnpaid : expenseRowIsFullyPaid);
}

/** Missing values are null. */
export interface ExpenseQtyPriceTotal {
  /** Not rounded: 250.5 litres stay 250.5. */
  readonly qty: number | null;
  readonly unitPrice: number | null;
  /** The whole expense, even if part of it is paid. */
  readonly total: number | null;
}

export function readExpenseQtyPriceTotal(expense: JsonRecord): ExpenseQtyPriceTotal {
  const aboveZero = (amount: number | null) => (amount !== null && amount > 0 ? amount : null);
  const { quantity, unitPrice, total } = readExpense(expense);
  const qty = aboveZero(quantity);
  const derived = total === null || qty === null ? null : Math.round(total / qty);
  return { qty, total: total === null ? null : Math.round(total), unitPrice: aboveZero(unitPrice) ?? derived };
}
