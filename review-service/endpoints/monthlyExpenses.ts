import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';
import { splitAmountAcrossCount } from '@/finance/expenses/expenseSplit';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin } from '../listPages';
import type { MonthlyExpense } from '../records/monthlyExpenses';
import type { Truck } from '../records/trucks';
import { payFromFunds, takeFunds } from './expensePosting';

type Body = Readonly<Record<string, unknown>>;

const NO_EXPENSE = 'This expense no longer exists.';

/** What trucks cost by the month. */
export const monthlyExpenseEndpoints = endpoints()
  .get('/monthly-expenses', (call) => reply(call, call.var.side.records.monthlyExpenses))
  .get('/monthly-expenses/trucks/:id', (call) => {
    const { monthlyExpenses } = call.var.side.records;
    return reply(
      call,
      monthlyExpenses.filter(({ truck_id }) => truck_id === call.req.param('id')),
    );
  })
  .get('/monthly-expenses/registration-name-trucks', (call) => {
    const id = call.req.query('registration_name_id');
    const trucks = call.var.side.records.trucks.filter(({ registration_name_id }) => registration_name_id === id);
    return reply(call, {
      trucks: trucks.map(({ id: truckId, registration_number, registration_name, is_active, status }) => ({
        id: truckId,
        registration_number,
        registration_name,
        is_active,
        status,
      })),
    });
  })
  .post('/monthly-expenses', async (call) => {
    const body = await readBody(call);
    return postOn(call, body, [textField(body, 'truck_id')]);
  })
  .post('/monthly-expenses/by-registration-name', async (call) => {
    const body = await readBody(call);
    return postOn(call, body, Array.isArray(body.truck_ids) ? body.truck_ids.map(String) : []);
  })
  .put('/monthly-expenses/:id', async (call) => {
    const body = await readBody(call);
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    if (expense.paid_amount > 0) return refuse(call, 409, 'This expense has payments.');
    const truck = call.var.side.records.trucks.find(({ id }) => id === textField(body, 'truck_id'));
    if (!truck) return refuseFields(call, { truck_id: 'This truck no longer exists.' });
    const amount = Number(textField(body, 'amount'));
    return change(call, { ...expense, ...factsIn(call, { ...expense, ...body }), ...shareOf(truck, amount, 0) });
  })
  .delete('/monthly-expenses/:id', (call) => {
    const { monthlyExpenses } = call.var.side.records;
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    if (expense.paid_amount > 0) return refuse(call, 409, 'This expense has payments.');
    monthlyExpenses.splice(monthlyExpenses.indexOf(expense), 1);
    return reply(call, null, 'Expense deleted.');
  })
  .post('/monthly-expense-payments', async (call) => {
    const { records } = call.var.side;
    const { expense_ids: ids } = await readBody(call);
    const owed = records.monthlyExpenses.filter(
      ({ id, unpaid_amount }) => Array.isArray(ids) && ids.includes(id) && unpaid_amount > 0,
    );
    const refusal = payFromFunds(records, owed);
    if (refusal) return refuse(call, 422, refusal);
    for (const expense of owed) replace(call, { ...expense, ...balanceOf(expense.amount, expense.amount) });
    return reply(call, { paid_count: owed.length }, 'Payments recorded.');
  })
  .post('/monthly-expense-payments/:id', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const amount = Number(textField(body, 'amount_paid'));
    if (!(amount > 0 && amount <= expense.unpaid_amount)) {
      return refuseFields(call, { amount_paid: 'The payment must lie between 1 and what is unpaid.' });
    }
    const refusal = takeFunds(records, { funding_source_id: expense.supplier_id }, amount, 'TZS');
    if (refusal) return refuseFields(call, { amount_paid: refusal });
    const paid_amount = expense.paid_amount + amount;
    replace(call, { ...expense, ...balanceOf(expense.amount, paid_amount) });
    return reply(call, { id: randomUUID(), monthly_expense_id: expense.id, amount_paid: amount }, 'Payment recorded.');
  })
  .get('/reports/truck-indirect-expenses', (call) => {
    const { from, to } = call.req.query();
    return reply(
      call,
      datedWithin(call.var.side.records.monthlyExpenses, ({ expense_date }) => expense_date, from, to),
    );
  })
  .get('/monthly-expense-payments', (call) => {
    const paid = call.var.side.records.monthlyExpenses.filter(({ paid_amount }) => paid_amount > 0);
    return reply(
      call,
      paid.map(({ id, expense_date, paid_amount, expense_name, truck_registration_number, supplier_name }) => ({
        id,
        expense_name,
        truck_registration_number,
        supplier_name,
        amount_paid: paid_amount,
        date: expense_date,
        status: 'paid',
      })),
    );
  });

function expenseOf(call: Call): MonthlyExpense | undefined {
  return call.var.side.records.monthlyExpenses.find(({ id }) => id === call.req.param('id'));
}

/** One record for each truck, with its share of the amount. */
function postOn(call: Call, body: Body, truckIds: readonly string[]) {
  const { records } = call.var.side;
  const trucks = truckIds.flatMap((id) => records.trucks.find((truck) => truck.id === id) ?? []);
  if (trucks.length === 0 || trucks.length < truckIds.length) {
    return refuseFields(call, { truck_id: 'This truck no longer exists.' });
  }
  const amount = Number(textField(body, 'amount'));
  if (!(amount > 0)) return refuseFields(call, { amount: 'The amount must be greater than 0.' });
  const isPaid = textField(body, 'payment_intent') === 'record_payment';
  const paid = isPaid ? Number(textField(body, 'payment_amount')) || amount : 0;
  const refusal = isPaid && takeFunds(records, body, paid, 'TZS');
  if (refusal) return refuseFields(call, { funding_source_id: refusal });
  const payments = splitAmountAcrossCount(paid, trucks.length);
  const facts = factsIn(call, body);
  const posted = splitAmountAcrossCount(amount, trucks.length).flatMap((share, at): MonthlyExpense[] => {
    const truck = trucks[at];
    const created_at = new Date().toISOString();
    return truck ? [{ id: randomUUID(), created_at, ...facts, ...shareOf(truck, share, payments[at] ?? 0) }] : [];
  });
  records.monthlyExpenses.unshift(...posted);
  return reply(call, posted.length === 1 ? posted[0] : posted, 'Expense saved.');
}

function factsIn(call: Call, body: Body) {
  const supplier = call.var.side.records.suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
  const expense_date = textField(body, 'expense_date') || businessDay();
  return {
    expense_name: textField(body, 'expense_name'),
    expense_date,
    month: Number(textField(body, 'month')) || Number(expense_date.slice(5, 7)),
    supplier_id: supplier?.id ?? '',
    supplier_name: supplier?.supplier_name ?? '',
    account_id: textField(body, 'account_id') || null,
    description: textField(body, 'description') || null,
  };
}

function shareOf({ id, registration_number, registration_name }: Truck, amount: number, paid: number) {
  return {
    truck_id: id,
    truck_registration_number: registration_number,
    registration_name,
    amount,
    ...balanceOf(amount, paid),
  };
}

function balanceOf(amount: number, paid: number): Pick<MonthlyExpense, 'paid_amount' | 'unpaid_amount' | 'status'> {
  const status = paid === 0 ? 'unpaid' : paid < amount ? 'partial' : 'paid';
  return { paid_amount: paid, unpaid_amount: amount - paid, status };
}

function replace(call: Call, expense: MonthlyExpense): void {
  const { monthlyExpenses } = call.var.side.records;
  monthlyExpenses[monthlyExpenses.findIndex(({ id }) => id === expense.id)] = expense;
}

function change(call: Call, expense: MonthlyExpense) {
  replace(call, expense);
  return reply(call, expense, 'Expense saved.');
}
