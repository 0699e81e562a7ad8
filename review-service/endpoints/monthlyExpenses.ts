/*
 * Records monthly costs of trucks and the payments made on them. An expense is entered for one
 * truck or split over several, and each truck gets its own record with its own balance. Later
 * payments are first taken from the funds and then booked on the expense. Once something is paid,
 * the expense can no longer be corrected or deleted here.
 */
import { randomUUID } from 'node:crypto';

import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';

import { type Call, endpoints, refuse, reply } from '../call';
import {
  amount,
  day,
  type Field,
  InvalidValue,
  listOf,
  optional,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { pageOf, rowsInAskedPeriod } from '../listPages';
import { balanceOf, bookMonthlyPayment, type MonthlyExpense } from '../records/monthlyExpenses';
import type { Truck } from '../records/trucks';
import { cancelRequestsFor } from '../requestPayments';
import { payFromFunds, paymentFields, recordPayment, requestPaymentIfAsked } from './expensePosting';

export const monthlyExpenseEndpoints = endpoints()
  .get('/monthly-expenses', (call) => reply(call, call.var.side.records.monthlyExpenses))
  .get('/monthly-expenses/trucks/:id', (call) => {
    const { monthlyExpenses } = call.var.side.records;
    const ofTruck = monthlyExpenses.filter(({ truck_id }) => truck_id === call.req.param('id'));
    return reply(call, pageOf(call, ofTruck).items);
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
    const { trucks } = call.var.side.records;
    const { truck_id: truck } = await readFields(call, { truck_id: recordIn(trucks) });
    // A single truck takes the same path as a group, as a list of one.
    return postOn(call, [truck]);
  })
  .post('/monthly-expenses/by-registration-name', async (call) => {
    const { trucks } = call.var.side.records;
    const { truck_ids: charged } = await readFields(call, { truck_ids: listOf(recordIn(trucks)) });
    return postOn(call, charged);
  })
  .put('/monthly-expenses/:id', async (call) => {
    const { records } = call.var.side;
    const expense = recordAt(call, records.monthlyExpenses, 'expense');
    if (expense.paid_amount > 0) return refuse(call, 409, 'This expense has payments. Reverse them first.');
    // The stored expense fills in a truck that isn't sent, so a correction may leave the truck
    // out.
    const { truck_id: truck } = await readFields(call, { truck_id: recordIn(records.trucks) }, expense);
    const { amount: total, ...facts } = await readFacts(call, expense);
    // The share comes last, so truck and balance replace the old ones. Passing 0 as paid is right
    // only because expenses with payments were refused above.
    const changed = { ...expense, ...facts, ...shareOf(truck, total, 0) };
    records.monthlyExpenses[records.monthlyExpenses.findIndex(({ id }) => id === expense.id)] = changed;
    return reply(call, changed, 'Expense saved.');
  })
  .delete('/monthly-expenses/:id', (call) => {
    const { records } = call.var.side;
    const { monthlyExpenses } = records;
    const expense = recordAt(call, monthlyExpenses, 'expense');
    if (expense.paid_amount > 0) return refuse(call, 409, 'This expense has payments. Reverse them first.');
    monthlyExpenses.splice(monthlyExpenses.indexOf(expense), 1);
    // `postOn` may have asked for payment of this expense; such requests must not outlive it.
    cancelRequestsFor(records, expense);
    return reply(call, null, 'Expense deleted.');
  })
  .post('/monthly-expense-payments', async (call) => {
    const { records } = call.var.side;
    const { expense_ids: named, payment_date } = await readFields(call, {
      expense_ids: listOf(recordIn(records.monthlyExpenses)),
      payment_date: day,
    });
    // Expenses that are already settled are skipped without an error and aren't included in
    // `paid_count`.
    const owed = named.filter(({ unpaid_amount }) => unpaid_amount > 0);
    // The amounts are fixed before booking starts, so funds and expenses are charged the same
    // figures.
    const payments = owed.map((expense) => ({ expense, amount: expense.unpaid_amount }));
    // The whole batch goes to the funds in one call before any expense is booked. If that call
    // throws, no balance has changed yet.
    payFromFunds(records, payments, payment_date, 'amount_paid');
    for (const { expense, amount: owing } of payments) bookMonthlyPayment(records, expense, owing);
    return reply(call, { paid_count: owed.length }, 'Payments recorded.');
  })
  .post('/monthly-expense-payments/:id', async (call) => {
    const { records } = call.var.side;
    const expense = recordAt(call, records.monthlyExpenses, 'expense');
    const { amount_paid, payment_date } = await readFields(call, { amount_paid: amount, payment_date: day });
    // With 1500 unpaid, 1500 is accepted and settles the expense, while 1501 is refused before the
    // funds are touched.
    if (amount_paid > expense.unpaid_amount) {
      throw wrongField('amount_paid', 'Enter an amount from 1 up to the unpaid amount.');
    }
    payFromFunds(records, [{ expense, amount: amount_paid }], payment_date, 'amount_paid');
    bookMonthlyPayment(records, expense, amount_paid);
    return reply(call, { id: randomUUID(), monthly_expense_id: expense.id, amount_paid }, 'Payment recorded.');
  })
  .get('/reports/truck-indirect-expenses', (call) =>
    reply(
      call,
      rowsInAskedPeriod(call, call.var.side.records.monthlyExpenses, ({ expense_date }) => expense_date),
    ),
  )
  .get('/monthly-expense-payments', (call) => {
    // Rows are derived from the expenses, not from single payments. Two part payments of 200 and
    // 300 show as one row of 500, with the expense's id and date.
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

/** Splits the amount between the trucks and creates one expense for each. */
async function postOn(call: Call, trucks: readonly Truck[]) {
  const { records } = call.var.side;
  const { amount: total, ...facts } = await readFacts(call);
  const payment = await readFields(call, paymentFields(records));
  // The payment is recorded once for the full total, before the split. What it returns as paid is
  // then divided over the same number of trucks.
  const paid = recordPayment(call, payment, total);
  const payments = splitAmountAcrossCount(paid, trucks.length);
  // Shares, payments and trucks are matched by position. If the second share is 300 and the second
  // payment 100, the second truck gets an expense of 300 with 100 paid. A share without a truck is
  // dropped.
  const posted = splitAmountAcrossCount(total, trucks.length).flatMap((share, at): MonthlyExpense[] => {
    const truck = trucks[at];
    const created_at = new Date().toISOString();
    return truck ? [{ id: randomUUID(), created_at, ...facts, ...shareOf(truck, share, payments[at] ?? 0) }] : [];
  });
  records.monthlyExpenses.unshift(...posted);
  // Runs after the expenses are stored, once per truck, and asks for that truck's share and not
  // for the total.
  for (const expense of posted) requestPaymentIfAsked(call, payment, expense, { approved_amount: expense.amount });
  // One expense is returned as an object and several as an array, even when a group request named
  // just one truck.
  return reply(call, posted.length === 1 ? posted[0] : posted, 'Expense saved.');
}

/** Fields that a correction doesn't send are taken from `before`. */
async function readFacts(call: Call, before?: MonthlyExpense) {
  const { suppliers, bankAccounts } = call.var.side.records;
  const fields = {
    expense_name: text,
    expense_date: day,
    month: optional(month),
    amount,
    supplier_id: optional(recordIn(suppliers)),
    account_id: optional(recordIn(bankAccounts)),
    description: optional(text),
  };
  const { supplier_id: supplier, account_id: account, ...facts } = await readFields(call, fields, before);
  // A month that is neither sent nor stored is cut from the date text, where `03` becomes 3. A
  // missing supplier is stored as empty text, but a missing account as null.
  return {
    ...facts,
    month: facts.month ?? Number(facts.expense_date.slice(5, 7)),
    supplier_id: supplier?.id ?? '',
    supplier_name: supplier?.supplier_name ?? '',
    account_id: account?.id ?? null,
  };
}

/**
 * Accepts whole numbers from 1 to 12; 0, 13 and 2.5 are refused.
 */
const month: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (!Number.isInteger(value) || value < 1 || value > 12) throw new InvalidValue('Enter a month from 1 to 12.');
  return value;
};

/**
 * Creating and correcting both build the truck fields and the balance here, so the balance is
 * always worked out from the amount stored beside it.
 */
export function shareOf({ id, registration_number, registration_name }: Truck, amount: number, paid: number) {
  return {
    truck_id: id,
    truck_registration_number: registration_number,
    registration_name,
    amount,
    ...balanceOf(amount, paid),
  };
}
