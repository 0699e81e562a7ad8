import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { routeSnapshot } from '../records/expenseMoves';
import type { Expense } from '../records/expenses';
import { tripsOf } from '../reports/trips';

const NO_EXPENSE = 'This expense no longer exists.';
const SHOWN_TRUCKS = 20;

/** Corrections of route expenses, and their moves to other routes. */
export const expenseChangeEndpoints = endpoints()
  .get('/expenses/transfer-options', (call) => {
    const { records } = call.var.side;
    const { q = '', truck_id: truckId, trip_id: tripId } = call.req.query();
    if (tripId) return reply(call, { routes: records.routes.filter(({ trip_id }) => trip_id === tripId) });
    if (truckId) return reply(call, { trips: tripsOf(records).filter(({ truck_id }) => truck_id === truckId) });
    const plate = plainPlate(q);
    const trucks = records.trucks.filter(({ registration_number }) => plainPlate(registration_number).includes(plate));
    return reply(call, { trucks: trucks.slice(0, SHOWN_TRUCKS) });
  })
  .get('/expenses/:id/transfers', (call) => {
    const { expenseMoves, routes } = call.var.side.records;
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const route = routes.find(({ id }) => id === expense.route_id);
    return reply(call, {
      expense,
      current_route: route && { route_id: route.id, ...routeSnapshot(route) },
      transfers: expenseMoves.filter(({ expense_id }) => expense_id === expense.id),
    });
  })
  .post('/expenses/:id/transfer', async (call) => {
    const { expenseMoves, routes } = call.var.side.records;
    const body = await readBody(call);
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const request_id = textField(body, 'request_id');
    if (expenseMoves.some((move) => move.request_id === request_id)) return reply(call, expense, 'Expense moved.');
    const source = routes.find(({ id }) => id === expense.route_id);
    const target = routes.find(({ id }) => id === textField(body, 'target_route_id'));
    if (!target) return refuseFields(call, { target_route_id: 'The route no longer exists.' });
    if (source?.id !== textField(body, 'source_route_id')) {
      return refuse(call, 409, 'This expense was moved in the meantime. Open the move again.');
    }
    expenseMoves.unshift({
      id: randomUUID(),
      request_id,
      expense_id: expense.id,
      source_snapshot: source ? routeSnapshot(source) : null,
      target_snapshot: routeSnapshot(target),
      reason: textField(body, 'reason'),
      actor_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
      created_at: new Date().toISOString(),
    });
    const { id: route_id, trip_id, truck_id, truck_registration_number } = target;
    return changeExpense(call, { ...expense, route_id, trip_id, truck_id, truck_registration_number });
  })
  .put('/expenses/:id', async (call) => {
    const { expenseTypes } = call.var.side.records;
    const body = await readBody(call);
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    const type = expenseTypes.find(({ id }) => id === textField(body, 'expense_type_id'));
    if (!type) return refuseFields(call, { expense_type_id: 'The expense type is unknown.' });
    const [quantity, price, total] = ['item_number', 'item_price', 'total_amount'].map((field) =>
      Number(textField(body, field)),
    );
    if (!quantity || !price || !total)
      return refuseFields(call, { total_amount: 'The amount must be greater than 0.' });
    if (total < expense.paid_amount) {
      return refuseFields(call, { total_amount: 'More than this was paid already.' });
    }
    return changeExpense(call, {
      ...expense,
      ...payeeIn(call, body),
      expense_type_id: type.id,
      expense_type_name: type.type_name,
      item_number: quantity,
      item_price: price,
      total_amount: total,
      unpaid_amount: total - expense.paid_amount,
      expense_date: textField(body, 'expense_date') || expense.expense_date,
      description: 'description' in body ? textField(body, 'description') || null : expense.description,
      status: statusIn(body) ?? expense.status,
    });
  })
  .delete('/expenses/:id', (call) => {
    const { expenses } = call.var.side.records;
    const expense = expenseOf(call);
    if (!expense) return refuse(call, 404, NO_EXPENSE);
    if (expense.paid_amount > 0) return refuse(call, 409, 'A paid expense can not be deleted.');
    expenses.splice(expenses.indexOf(expense), 1);
    return reply(call, null, 'Expense deleted.');
  });

function plainPlate(text: string): string {
  return text.replace(/\s/g, '').toLowerCase();
}

function expenseOf(call: Call): Expense | undefined {
  return call.var.side.records.expenses.find(({ id }) => id === call.req.param('id'));
}

/** A payee that isn't named stays; null takes it away. */
function payeeIn(call: Call, body: Readonly<Record<string, unknown>>): Partial<Expense> {
  const { suppliers, bankAccounts } = call.var.side.records;
  const supplier = suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
  const account = bankAccounts.find(({ id }) => id === textField(body, 'account_id'));
  return {
    ...('supplier_id' in body && {
      supplier_id: supplier?.id ?? null,
      supplier_name: supplier?.supplier_name ?? null,
    }),
    ...('account_id' in body && { account_id: account?.id ?? null, account_name: account?.account_name ?? null }),
  };
}

function changeExpense(call: Call, changed: Expense) {
  const { expenses } = call.var.side.records;
  expenses[expenses.findIndex(({ id }) => id === changed.id)] = changed;
  return reply(call, changed, 'Expense saved.');
}

const STATUSES = ['open', 'paid', 'partial', 'unpaid'] as const;

function statusIn(body: Readonly<Record<string, unknown>>): Expense['status'] | undefined {
  const text = textField(body, 'status').toLowerCase();
  return STATUSES.find((status) => status === text);
}
