import { type Call, endpoints, refuse, reply } from '../call';
import { readFields, recordAt, text } from '../fields';
import { groupedBy } from '../listPages';
import type { Expense } from '../records/expenses';
import { tripsOf, withTotals } from '../reports/trips';
import { routesWithCosts, routesWithRows } from '../reports/tripWorkspace';
import { cancelRequestsFor } from '../requestPayments';
import { trucksWithFinance } from './fleet';

export const truckWorkspaceEndpoints = endpoints()
  .get('/trucks/:id{[0-9a-f-]{36}}', (call) => {
    return reply(call, recordAt(call, trucksWithFinance(call.var.side.records), 'truck'));
  })
  // Always empty, because the test trucks' positions are only in the fleet's live list.
  .get('/trucks/:id/gps-latest', (call) => reply(call, { latest: null }))
  .get('/trips/trucks/:id', (call) => {
    const { records } = call.var.side;
    const ofTruck = tripsOf(records).filter(({ truck_id }) => truck_id === call.req.param('id'));
    const trips = withTotals(ofTruck, records);
    if (call.req.query('include_routes') === 'false') return reply(call, trips);
    const isDetailed = call.req.query('embed') === 'details';
    const listed = isDetailed ? routesWithRows(records) : routesWithCosts(records);
    const routes = groupedBy(listed, ({ trip_id }) => trip_id);
    return reply(
      call,
      trips.map((trip) => ({ ...trip, trip_routes: routes.get(trip.id) ?? [] })),
    );
  })
  .get('/transactions/trucks/:id', (call) => {
    const { invoicePayments, routes } = call.var.side.records;
    const ofTruck = new Set(routes.filter(({ truck_id }) => truck_id === call.req.param('id')).map(({ id }) => id));
    return reply(
      call,
      invoicePayments
        .filter(({ invoice }) => ofTruck.has(invoice.route_id))
        .map(({ invoice: _, ...payment }) => payment),
    );
  })
  .post('/expenses/:id/admin-void', voidExpense);

/** Cancels an expense but keeps it in the list. */
async function voidExpense(call: Call) {
  const { expenses } = call.var.side.records;
  const expense = recordAt(call, expenses, 'expense');
  if (expense.paid_amount > 0) return refuse(call, 409, "A paid expense can't be voided.");
  const { reason } = await readFields(call, { reason: text });
  const voided: Expense = { ...expense, unpaid_amount: 0, status: 'open', description: `Voided: ${reason}` };
  expenses[expenses.indexOf(expense)] = voided;
  cancelRequestsFor(call.var.side.records, expense);
  return reply(call, voided, 'Expense voided.');
}
