import { randomUUID } from 'node:crypto';

import { roundToCents } from '@/core/money/amounts';

import type { Call } from './call';
import { bookExpensePayment } from './records/expensePayments';
import type { Expense } from './records/expenses';
import { deductAdvance, payOpenSalary } from './records/hrPayroll';
import { bookMonthlyPayment } from './records/monthlyExpenses';
import type { PaymentRequest } from './records/paymentRequests';
import type { Records } from './records/records';

/** A route expense, monthly expense or personal expense. */
export type RequestedExpense = Pick<Expense, 'id' | 'expense_name' | 'supplier_id' | 'supplier_name'>;

/** Creates a payment request for a posted expense. A colleague has to approve it before it can be paid. */
export function requestPayment(
  { var: { account, side } }: Call,
  expense: RequestedExpense,
  asked: Pick<PaymentRequest, 'approved_amount'> & Partial<PaymentRequest>,
): PaymentRequest {
  const { paymentRequests } = side.records;
  const request: PaymentRequest = {
    id: randomUUID(),
    type: 'supplier_payment',
    payee: expense.supplier_name || `${account.first_name} ${account.last_name}`,
    requester: { id: account.id, role: account.role_name },
    reference: `PR-${String(paymentRequests.length + 1).padStart(4, '0')}`,
    purpose: expense.expense_name,
    currency: 'TZS',
    paid_amount: 0,
    created_at: new Date().toISOString(),
    is_approved: false,
    supplier_id: expense.supplier_id || null,
    expense_id: expense.id,
    destination: null,
    is_quoted: false,
    provider: 'accepts',
    has_own_review: false,
    payment: null,
    ...asked,
  };
  paymentRequests.push(request);
  return request;
}

/** Cancels the payment requests of a deleted expense. */
export function cancelRequestsFor(
  { paymentRequests }: Pick<Records, 'paymentRequests'>,
  expense: { readonly id: string },
): void {
  for (const request of paymentRequests) {
    if (request.expense_id === expense.id) request.stopped = 'cancelled';
  }
}

type Books = Pick<Records, 'expenses' | 'monthlyExpenses' | 'personalExpenses'>;

/**
 * What is still to be paid for a request. It can be less than approved, because the expense may also have been paid
 * directly.
 */
export function outstandingOf(records: Books, request: PaymentRequest): number {
  if (request.stopped) return 0;
  const { approved_amount, paid_amount } = request;
  return Math.max(0, Math.min(approved_amount - paid_amount, unpaidOf(records, request)));
}

/** The unpaid amount of the request's expense, in the request's currency. Infinity for requests without an expense. */
function unpaidOf(records: Books, request: PaymentRequest): number {
  const isRequested = ({ id }: { readonly id: string }) => id === request.expense_id;
  const expense = records.expenses.find(isRequested);
  if (expense) return roundToCents(expense.unpaid_amount / rateOf(request, expense));
  const personal = records.personalExpenses.find(isRequested);
  if (personal) return personal.amount - request.paid_amount;
  return records.monthlyExpenses.find(isRequested)?.unpaid_amount ?? Number.POSITIVE_INFINITY;
}

/** How many shillings one unit of the request's currency is worth, at the expense's exchange rate. */
function rateOf({ currency }: PaymentRequest, { exchange_rate_tzs_per_usd: rate = 1 }: Expense): number {
  return currency === 'USD' ? rate : 1;
}

/**
 * Books a payment for a request and for the expense or salary behind it. Only this function may change `paid_amount`.
 */
export function bookRequestPayment(records: Records, request: PaymentRequest, amount: number, date: string): void {
  const { id, type, payee, requester, purpose, reference, currency } = request;
  request.paid_amount += amount;
  const isRequested = (one: { readonly id: string }) => one.id === request.expense_id;
  const expense = records.expenses.find(isRequested);
  if (expense) {
    const amount_paid = roundToCents(amount * rateOf(request, expense));
    bookExpensePayment(records, expense, { amount_paid, payment_date: date, description: reference });
  }
  const monthly = records.monthlyExpenses.find(isRequested);
  if (monthly) bookMonthlyPayment(records, monthly, amount);
  const employee = records.hr.employees.find(({ user_id }) => user_id === requester.id);
  if (employee && type === 'salary_payment') {
    payOpenSalary(records.hr, employee, { amount, paidOn: date, reference, linkedId: id });
  }
  if (employee && type === 'salary_advance') deductAdvance(records.hr, employee, amount, purpose);
  if (type === 'owner_payout') {
    records.personalExpenses.unshift({
      id: randomUUID(),
      owner_id: requester.id,
      owner_name: payee,
      currency,
      amount,
      description: purpose,
      expense_date: date,
      client_request_id: id,
    });
  }
}
