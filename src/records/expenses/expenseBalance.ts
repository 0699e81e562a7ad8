import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { readAmount } from '../rowAmounts';
import { readExpenseRowTotalTzs } from './expense';
import { isExpenseCustomerInvoicePayment, readExpenseAccountId, readExpenseSupplierId } from './expensePayment';

/**
 * The unpaid part of a route expense, in whole shillings. If it can't be read, it's 0: it can't be paid and adds
 * nothing to a total.
 */
export function routeExpenseUnpaidBalanceTzs(expense: JsonRecord): number {
  const unpaid = Math.round(amountValue(expense.unpaid_amount));
  if (fieldText(expense.unpaid_amount) && Number.isFinite(unpaid)) return Math.max(0, unpaid);

  const total = wholeAmount(expense.total_amount ?? expense.amount);
  const paid = wholeAmount(expense.paid_amount);
  const balance = total - paid;
  return Number.isFinite(balance) ? Math.max(0, balance) : 0;
}

/** Returns "unpaid" if lists show only the unpaid part of the cost. */
export function unpaidNote(expense: JsonRecord): string {
  const shown = readAmount(expense) ?? 0;
  return shown > 0 && shown < readExpenseRowTotalTzs(expense) ? 'unpaid' : '';
}

function wholeAmount(value: unknown): number {
  return Math.max(0, Math.round(amountValue(value)));
}

export function isRouteExpenseSupplierPayable(expense: JsonRecord): boolean {
  if (isExpenseCustomerInvoicePayment(expense)) return false;
  if (!readExpenseSupplierId(expense) && !readExpenseAccountId(expense)) return false;
  if (fieldText(expense.status).toLowerCase() === 'paid') return false;
  return routeExpenseUnpaidBalanceTzs(expense) > 0;
}
