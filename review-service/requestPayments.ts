import { randomUUID } from 'node:crypto';

import type { Call } from './call';
import { bookExpensePayment } from './records/expensePayments';
import type { Expense } from './records/expenses';
import type { PaymentRequest } from './records/paymentRequests';
import type { Records } from './records/records';

/** Asks for the payment of a posted expense: somebody else approves it, and then it is paid. */
export function requestPayment(
  { var: { account, side } }: Call,
  expense: Expense,
  asked: Pick<PaymentRequest, 'approved_amount'> & Partial<PaymentRequest>,
): PaymentRequest {
  const { paymentRequests } = side.records;
  const request: PaymentRequest = {
    id: randomUUID(),
    type: 'supplier_payment',
    payee: expense.supplier_name ?? `${account.first_name} ${account.last_name}`,
    requester: { id: account.id, role: account.role_name },
    reference: `PR-${String(paymentRequests.length + 1).padStart(4, '0')}`,
    purpose: expense.expense_name,
    currency: 'TZS',
    paid_amount: 0,
    created_at: new Date().toISOString(),
    is_approved: false,
    supplier_id: expense.supplier_id,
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

/** Nobody pays for an expense that is no more. */
export function cancelRequestsFor({ paymentRequests }: Pick<Records, 'paymentRequests'>, expense: Expense): void {
  for (const request of paymentRequests) {
    if (request.expense_id === expense.id) request.stopped = 'cancelled';
  }
}

/** What is still to be paid of a request: its expense may have been paid without it. */
export function outstandingOf(records: Pick<Records, 'expenses'>, request: PaymentRequest): number {
  if (request.stopped) return 0;
  const unpaid = expenseOf(records, request)?.unpaid_amount ?? Number.POSITIVE_INFINITY;
  return Math.max(0, Math.min(request.approved_amount - request.paid_amount, unpaid));
}

/** Books money that has left for a request, also on what the request stands for. `paid_amount` is set nowhere else. */
export function bookRequestPayment(records: Records, request: PaymentRequest, amount: number, date: string): void {
  const { id, type, payee, requester, purpose, reference, currency } = request;
  request.paid_amount += amount;
  const expense = expenseOf(records, request);
  if (expense) {
    bookExpensePayment(records, expense, { amount_paid: amount, payment_date: date, description: reference });
  }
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

function expenseOf({ expenses }: Pick<Records, 'expenses'>, { expense_id }: PaymentRequest): Expense | undefined {
  return expense_id ? expenses.find(({ id }) => id === expense_id) : undefined;
}
