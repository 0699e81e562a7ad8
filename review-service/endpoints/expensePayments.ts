/*
 * Records payments of expenses, one at a time or several at once, and corrects a paid amount
 * downwards. Money moves first, through payFromFunds, which throws if a source is missing or
 * short; only then are the payments and the expenses changed. A failed payment therefore leaves
 * the payment records as they were.
 */
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, day, listOf, optional, quantity, readFields, recordAt, recordIn, text, wrongField } from '../fields';
import { bookExpensePayment, setPaid } from '../records/expensePayments';
import type { Expense } from '../records/expenses';
import { payFromFunds } from './expensePosting';

interface Payment {
  readonly expense: Expense;
  readonly amount: number;
}

export const expensePaymentEndpoints = endpoints()
  .post('/expense-payments', async (call) => {
    const { expenses } = call.var.side.records;
    const sent = await readFields(call, {
      expense_ids: listOf(recordIn(expenses)),
      payment_date: day,
      description: optional(text),
    });
    // Paid expenses in the selection are skipped, not refused, and paid_count leaves them out. The
    // request fails only if nothing is left to pay.
    const owed = sent.expense_ids.filter(({ unpaid_amount }) => unpaid_amount > 0);
    if (owed.length === 0) return refuse(call, 422, 'These expenses are paid already.');
    pay(
      call,
      owed.map((expense) => ({ expense, amount: expense.unpaid_amount })),
      sent,
    );
    return reply(call, { paid_count: owed.length }, 'Payments recorded.');
  })
  .get('/expense-payments/expense/:id', (call) =>
    reply(
      call,
      call.var.side.records.expensePayments.filter(({ expense_id }) => expense_id === call.req.param('id')),
    ),
  )
  .put('/expense-payments/expense/:id/actual-paid', async (call) => {
    const { records } = call.var.side;
    const { expensePayments } = records;
    const expense = recordAt(call, records.expenses, 'expense');
    const { amount_paid: wanted } = await readFields(call, { amount_paid: quantity });
    if (wanted > expense.paid_amount) throw wrongField('amount_paid', 'You can only lower the paid amount.');
    // The difference is zero or negative here, which pay treats as a refund: lowering 100 to 60
    // passes -40 and returns 40 to the source.
    payFromFunds(records, [{ expense, amount: wanted - expense.paid_amount }], businessDay(), 'amount_paid');
    let left = wanted;
    // Spreads the wanted amount over the payments in list order. With payments of 50, 30 and 20
    // and 60 wanted, the first stays 50, the second becomes 10 and the third is removed. The
    // filter makes a separate array, so changing expensePayments inside the loop skips nothing.
    for (const payment of expensePayments.filter(({ expense_id }) => expense_id === expense.id)) {
      const amount_paid = Math.min(left, payment.amount_paid);
      left -= amount_paid;
      const kept = amount_paid > 0 ? [{ ...payment, amount_paid }] : [];
      expensePayments.splice(expensePayments.indexOf(payment), 1, ...kept);
    }
    setPaid(records, expense, wanted);
    return reply(call, null, 'Payments corrected.');
  })
  .post('/expense-payments/:id', async (call) => {
    // The id in this path belongs to the expense, not to a payment.
    const expense = recordAt(call, call.var.side.records.expenses, 'expense');
    const sent = await readFields(call, { amount_paid: amount, payment_date: day, description: optional(text) });
    if (sent.amount_paid > expense.unpaid_amount) {
      throw wrongField('amount_paid', 'Enter an amount from 1 up to the unpaid amount.');
    }
    pay(call, [{ expense, amount: sent.amount_paid }], sent);
    return reply(call, { expense_id: expense.id, amount_paid: sent.amount_paid }, 'Payment recorded.');
  });

function pay(
  call: Call,
  payments: readonly Payment[],
  { payment_date, description }: { readonly payment_date: string; readonly description: string | null },
): void {
  const { records } = call.var.side;
  // Covers the whole list in one call before the first booking, so one expense that can't be
  // funded stops them all.
  payFromFunds(records, payments, payment_date, 'amount_paid');
  for (const { expense, amount: amount_paid } of payments) {
    bookExpensePayment(records, expense, { amount_paid, payment_date, description });
  }
}
