/*
 * Moves an expense to another route, edits it or deletes it, and offers the trucks, trips and
 * routes to choose from for a move. Stored expenses aren't altered in place: a changed copy takes
 * the old one's position, through changeExpense or, when the total changes, through setPaid. Moves
 * are also logged in expenseMoves, which serves as the history and as the guard against sending
 * the same move twice. Deleting also cancels the payment requests for the expense.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import {
  amount,
  day,
  known,
  oneOf,
  optional,
  readFields,
  recordAt,
  recordIn,
  text,
  unchanged,
  wrongField,
} from '../fields';
import { routeSnapshot } from '../records/expenseMoves';
import { setPaid } from '../records/expensePayments';
import type { Expense } from '../records/expenses';
import { tripsOf } from '../reports/trips';
import { cancelRequestsFor } from '../requestPayments';

const SHOWN_TRUCKS = 20;

export const expenseChangeEndpoints = endpoints()
  .get('/expenses/transfer-options', (call) => {
    const { records } = call.var.side;
    const { q = '', truck_id: truckId, trip_id: tripId } = call.req.query();
    // The most specific parameter wins: a trip_id lists its routes, otherwise a truck_id lists its
    // trips, otherwise q searches trucks. This lets a form narrow the choice from truck to trip to
    // route with one endpoint.
    if (tripId) return reply(call, { routes: records.routes.filter(({ trip_id }) => trip_id === tripId) });
    if (truckId) return reply(call, { trips: tripsOf(records).filter(({ truck_id }) => truck_id === truckId) });
    // Spaces and case are ignored on both sides, so "t 123 abc" finds "T123ABC". Without q each
    // plate matches, and the answer is the first SHOWN_TRUCKS trucks.
    const plate = plainPlate(q);
    const trucks = records.trucks.filter(({ registration_number }) => plainPlate(registration_number).includes(plate));
    return reply(call, { trucks: trucks.slice(0, SHOWN_TRUCKS) });
  })
  .get('/expenses/:id/transfers', (call) => {
    const { expenseMoves, expenses, routes } = call.var.side.records;
    const expense = recordAt(call, expenses, 'expense');
    const route = routes.find(({ id }) => id === expense.route_id);
    return reply(call, {
      expense,
      current_route: route && { route_id: route.id, ...routeSnapshot(route) },
      transfers: expenseMoves.filter(({ expense_id }) => expense_id === expense.id),
    });
  })
  .post('/expenses/:id/transfer', async (call) => {
    const { expenseMoves, expenses, routes } = call.var.side.records;
    const expense = recordAt(call, expenses, 'expense');
    const sent = await readFields(call, {
      request_id: text,
      source_route_id: optional(text),
      target_route_id: recordIn(routes),
      reason: text,
    });
    const { request_id, target_route_id: target, reason } = sent;
    // A repeated request_id is answered as a success without moving anything. This has to come
    // before the check of the source route: after the first move the expense is on a new route,
    // and the repeat would be refused as a conflict.
    if (expenseMoves.some((move) => move.request_id === request_id)) return reply(call, expense, 'Expense moved.');
    const source = routes.find(({ id }) => id === expense.route_id);
    // The form says which route it believed the expense was on. An expense without a route counts
    // as null and matches a form that sends none. Without this check a form opened earlier would
    // silently undo somebody else's move.
    if ((source?.id ?? null) !== sent.source_route_id) {
      return refuse(call, 409, 'Somebody has moved this expense to another route. Open the form again.');
    }
    expenseMoves.unshift({
      id: randomUUID(),
      request_id,
      expense_id: expense.id,
      source_snapshot: source ? routeSnapshot(source) : null,
      target_snapshot: routeSnapshot(target),
      reason,
      actor_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
      created_at: new Date().toISOString(),
    });
    // Trip, truck and plate are stored on the expense too, so they must move together with the
    // route or they would contradict it.
    const { id: route_id, trip_id, truck_id, truck_registration_number } = target;
    return changeExpense(call, { ...expense, route_id, trip_id, truck_id, truck_registration_number });
  })
  .put('/expenses/:id', async (call) => {
    const { records } = call.var.side;
    const { expenses, expenseTypes, suppliers, bankAccounts } = records;
    const expense = recordAt(call, expenses, 'expense');
    const sent = await readFields(call, {
      expense_type_id: unchanged(recordIn(expenseTypes)),
      item_number: unchanged(amount),
      item_price: unchanged(amount),
      total_amount: unchanged(amount),
      expense_date: unchanged(day),
      description: unchanged(optional(text)),
      status: unchanged(oneOf('open', 'paid', 'partial', 'unpaid')),
      supplier_id: unchanged(optional(recordIn(suppliers))),
      account_id: unchanged(optional(recordIn(bankAccounts))),
    });
    const { supplier_id: supplier, account_id: account, expense_type_id: type, total_amount, ...facts } = sent;
    const total = total_amount ?? expense.total_amount;
    // Keeps the unpaid amount from going below zero. A total equal to the paid amount is allowed.
    if (total < expense.paid_amount) throw wrongField('total_amount', 'The amount is lower than what has been paid.');
    // For supplier and account, undefined means the form didn't send the field and the old values
    // stay, while null clears it. The id and the name are always set together, because the expense
    // holds a copy of the name.
    const changed = {
      ...expense,
      ...known(facts),
      ...(type && { expense_type_id: type.id, expense_type_name: type.type_name }),
      ...(supplier !== undefined && {
        supplier_id: supplier?.id ?? null,
        supplier_name: supplier?.supplier_name ?? null,
      }),
      ...(account !== undefined && { account_id: account?.id ?? null, account_name: account?.account_name ?? null }),
      total_amount: total,
    };
    // With the same total, the status sent in the form stands. With a new one, setPaid takes over:
    // a total raised from 100 to 150 with 100 paid leaves 50 open.
    if (total === expense.total_amount) return changeExpense(call, changed);
    // After a change of the total, an expense that was fully paid may only be partly paid.
    return reply(call, setPaid(records, changed, changed.paid_amount), 'Expense saved.');
  })
  .delete('/expenses/:id', (call) => {
    const { expenses } = call.var.side.records;
    const expense = recordAt(call, expenses, 'expense');
    if (expense.paid_amount > 0) return refuse(call, 409, "A paid expense can't be deleted.");
    // indexOf compares by identity, so this needs the very object held in the list, as recordAt is
    // expected to return it. A copy would give -1, and splice would then remove the last expense.
    expenses.splice(expenses.indexOf(expense), 1);
    cancelRequestsFor(call.var.side.records, expense);
    return reply(call, null, 'Expense deleted.');
  });

function plainPlate(text: string): string {
  return text.replace(/\s/g, '').toLowerCase();
}

/**
 * Looks the position up by id, since the changed expense is a new object that indexOf wouldn't
 * find.
 */
function changeExpense(call: Call, changed: Expense) {
  const { expenses } = call.var.side.records;
  expenses[expenses.findIndex(({ id }) => id === changed.id)] = changed;
  return reply(call, changed, 'Expense saved.');
}
