import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Expense } from '../records/expenses';
import { payFromFunds } from './expensePosting';

type Body = Readonly<Record<string, unknown>>;

const NO_EXPENSE = 'This expense no longer exists.';

/** How suppliers' expenses are recorded as paid, and how payments above the total are mended. */
export const expensePaymentEndpoints = endpoints()
  .post('/expense-payments', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const ids = new Set(Array.isArray(body.expense_ids) ? body.expense_ids.map(String) : []);
    const owed = records.expenses.filter(({ id, unpaid_amount }) => ids.has(id) && unpaid_amount > 0);
    if (!textField(body, 'payment_date')) return refuseFields(call, { payment_date: 'The payment date is required.' });
    if (owed.length === 0) return refuse(call, 422, 'These expenses are paid already.');
    const refusal = payFromFunds(call.var.side.records, owed);
    if (refusal) return refuse(call, 422, refusal);
    for (const expense of owed) pay(call, expense, expense.unpaid_amount, body);
    return reply(call, { paid_count: owed.length }, 'Payments recorded.');
  })
  .get('/expense-payments/expense/:id', (call) =>
    reply(
      call,
      call.var.side.records.expensePayments.filter(({ expense_id }) => expense_id === call.req.param('id')),
    ),
  )
  .put('/expense-payments/expense/:id/actual-paid', async (call) => {
    const { expensePayments } = call.var.side.records;
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const wanted = Number(textField(await readBody(call), 'amount_paid'));
    if (!(wanted >= 0 && wanted <= expense.paid_amount)) {
      return refuseFields(call, { amount_paid: 'Payments can only be trimmed.' });
    }
    let left = wanted;
    for (const payment of expensePayments.filter(({ expense_id }) => expense_id === expense.id)) {
      const amount_paid = Math.min(left, payment.amount_paid);
      left -= amount_paid;
      const kept = amount_paid > 0 ? [{ ...payment, amount_paid }] : [];
      expensePayments.splice(expensePayments.indexOf(payment), 1, ...kept);
    }
    setPaid(call, expense, wanted);
    return reply(call, null, 'Payments corrected.');
  })
  .post('/expense-payments/:id', async (call) => {
    const body = await readBody(call);
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const amount = Number(textField(body, 'amount_paid'));
    if (!(amount > 0 && amount <= expense.unpaid_amount)) {
      return refuseFields(call, { amount_paid: 'The payment must lie between 1 and what is unpaid.' });
    }
    const refusal = payFromFunds(call.var.side.records, [{ ...expense, unpaid_amount: amount }]);
    if (refusal) return refuse(call, 422, refusal);
    pay(call, expense, amount, body);
    return reply(call, { expense_id: expense.id, amount_paid: amount }, 'Payment recorded.');
  });

function expenseOf(call: Call): Expense | undefined {
  return call.var.side.records.expenses.find(({ id }) => id === call.req.param('id'));
}

function pay(call: Call, expense: Expense, amount: number, body: Body): void {
  call.var.side.records.expensePayments.push({
    id: randomUUID(),
    expense_id: expense.id,
    amount_paid: amount,
    payment_date: textField(body, 'payment_date') || businessDay(),
    description: textField(body, 'description') || null,
  });
  setPaid(call, expense, expense.paid_amount + amount);
}

function setPaid(call: Call, expense: Expense, paid_amount: number): void {
  const { expenses } = call.var.side.records;
  const unpaid_amount = expense.total_amount - paid_amount;
  const status = unpaid_amount <= 0 ? 'paid' : paid_amount > 0 ? 'partial' : 'unpaid';
  expenses[expenses.indexOf(expense)] = { ...expense, paid_amount, unpaid_amount, status };
}
