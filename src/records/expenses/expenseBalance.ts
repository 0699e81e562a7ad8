import type { JsonRecord } from '@/core/json/jsonRecord';
import { readAmount } from '../rowAmounts';
import { readExpensePaid, readExpenseRowTotalTzs, readExpenseStatus, readExpenseUnpaid } from './expense';
import { isExpenseCustomerInvoicePayment, readExpenseAccountId, readExpenseSupplierId } from './expensePayment';

/**
 * The unpaid part of a route expense, in whole shillings. If it can't be read, it's 0: it can't be paid and adds
 * nothing to a total.
 */
export function routeExpenseUnpaidBalanceTzs(expense: JsonRecord): number {
  const unpaid = readExpenseUnpaid(expense) ?? readExpenseRowTotalTzs(expense) - Math.max(0, readExpensePaid(expense));
  return Number.isFinite(unpaid) ? Math.max(0, Math.round(unpaid)) : 0;
}

/** The amount that lists show for a cost: the unpaid part, or else the whole cost. Null if there is none. */
export function readListedExpenseAmount(expense: JsonRecord): number | null {
  return Math.round(readExpenseUnpaid(expense) ?? 0) || readAmount(expense);
}

/** Returns "unpaid" if lists show only the unpaid part of the cost. */
export function unpaidExpenseNote(expense: JsonRecord): string {
  const shown = readListedExpenseAmount(expense) ?? 0;
  return shown > 0 && shown < readExpenseRowTotalTzs(expense) ? 'unpaid' : '';
}

export function isRouteExpenseSupplierPayable(expense: JsonRecord): boolean {
  if (isExpenseCustomerInvoicePayment(expense)) return false;
  if (!readExpenseSupplierId(expense) && !readExpenseAccountId(expense)) return false;
  if (readExpenseStatus(expense).toLowerCase() === 'paid') return false;
  return routeExpenseUnpaidBalanceTzs(expense) > 0;
}
