import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import {
  readExpensePaid,
  readExpenseRowTotalTzs,
  readExpenseStatus,
  readExpenseTotal,
  readExpenseUnpaid,
  readMonthlyExpenseTotal,
} from '@/records/expenses/expense';
import { expenseOverpaymentTzs, rollupExpenseRowAmounts } from '@/records/expenses/expenseAmounts';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import {
  isExpenseCustomerInvoicePayment,
  readExpenseAccountId,
  readExpenseSupplierId,
} from '@/records/expenses/expensePayment';

/** Each sort has its own rules for paying several expenses together. */
type ExpenseSort = 'route' | 'monthly';

function whole(value: unknown): number {
  return Math.round(amountOrZero(value));
}

/** The correct paid amount of an expense that was paid too much. */
export function expenseFixTargetPaidTzs(expense: JsonRecord): number {
  const total = readExpenseRowTotalTzs(expense);
  if (total > 0) return total;
  const [paid, unpaid] = [whole(readExpensePaid(expense)), whole(readExpenseUnpaid(expense))];
  if (unpaid < 0 && paid > 0) return Math.max(0, paid + unpaid);
  const overpaid = expenseOverpaymentTzs(expense);
  if (overpaid > 0 && paid > overpaid) return paid - overpaid;
  const known = rollupExpenseRowAmounts(expense).total;
  if (known > 0) return paid > 0 ? Math.min(known, paid) : known;
  return Math.max(0, paid - overpaid);
}

/** Why an expense can't be paid together with others. */
export function supplierPaySkipReason(expense: JsonRecord, sort: ExpenseSort): string {
  const hasSupplier = readExpenseSupplierId(expense) !== '';
  const isRoute = sort === 'route';
  if (!isRoute && !hasSupplier) return 'hakuna supplier';
  if (isRoute && isExpenseCustomerInvoicePayment(expense)) return 'malipo kutoka invoice ya mteja';
  if (isRoute && readExpenseStatus(expense).toLowerCase() === 'paid') return 'tayari paid';
  if (routeExpenseUnpaidBalanceTzs(expense) <= 0) return 'salio unpaid ni 0';
  return hasSupplier || readExpenseAccountId(expense) ? 'haiwezi kulipwa kwa batch' : 'hakuna supplier/account';
}

/** The expense as it will be after a full payment. Lists show this until they are reloaded. */
export function patchExpenseRowAfterSupplierFullPay<Expense extends JsonRecord>(
  expense: Expense,
  paidSum: number,
  sort: ExpenseSort,
): Expense {
  const total = Math.max(0, whole(sort === 'monthly' ? readMonthlyExpenseTotal(expense) : readExpenseTotal(expense)));
  const paid = Math.max(0, whole(readExpensePaid(expense))) + Math.max(0, Math.round(paidSum));
  return { ...expense, paid_amount: total > 0 ? Math.min(paid, total) : paid, unpaid_amount: 0, status: 'paid' };
}
