/*
 * Serves the business reports, the dashboard figures and the fleet's daily kilometres. A typical
 * handler takes the records from `call.var.side`, narrows them by the query parameters and hands
 * the rows to a calculating function in `../reports`. Some paths share one handler, so a change to
 * `replyWithProfitLoss`, `replyWithExpenses` or `replyWithOwners` shows up under several
 * addresses. The truck owner reports also read `call.var.account`, which has to be set before they
 * run.
 */
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, reply } from '../call';
import { email, listOf, readFields, recordAt, text } from '../fields';
import { rowsInAskedPeriod } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Route } from '../records/routes';
import { assetValues, companyFigures } from '../reports/companyFigures';
import { corridorAnomalies } from '../reports/corridorAnomalies';
import { creditors, debtors, unpaidBills } from '../reports/debts';
import { fleetKilometres } from '../reports/fleetKilometres';
import { ownerAccount } from '../reports/ownerAccount';
import { ownerFinances, ownersWithStatus } from '../reports/ownerFinances';
import { profitLossByRegistration } from '../reports/profitLoss';

export const reportEndpoints = endpoints()
  .get('/reports/pl-by-registration', replyWithProfitLoss)
  .get('/reports/profit-loss-by-registration', replyWithProfitLoss)
  .get('/reports/sales-by-registration', replyWithProfitLoss)
  .get('/reports/corridor-expense-anomalies', replyWithAnomalies)
  .get('/reports/invoices', (call) => {
    const { mode } = call.req.query();
    const { age, records } = call.var.side;
    // The oldest server ignores `mode`.
    if (age !== 'oldest' && mode === 'pl_by_registration') return replyWithProfitLoss(call);
    // The mode is accepted with dashes or underscores: `corridor-expense-anomalies` becomes
    // `corridor_expense_anomalies` before the comparison.
    if (age !== 'oldest' && mode?.replaceAll('-', '_') === 'corridor_expense_anomalies')
      return replyWithAnomalies(call);
    // Invoices hold no truck here, so they are chosen through their route. An invoice whose route
    // is not in the records is left out even when no truck was asked for.
    const routeIds = new Set(routesAskedFor(call).map(({ id }) => id));
    const invoices = records.invoices.filter(({ route_id }) => routeIds.has(route_id));
    return reply(
      call,
      rowsInAskedPeriod(call, invoices, ({ invoice_date }) => invoice_date),
    );
  })
  .get('/reports/expenses', replyWithExpenses)
  .get('/reports/route-expenses', replyWithExpenses)
  .get('/reports/personal-expenses', (call) =>
    reply(
      call,
      rowsInAskedPeriod(call, call.var.side.records.personalExpenses, ({ expense_date }) => expense_date),
    ),
  )
  .get('/reports/debtors', (call) => {
    // The period narrows the invoices before the debts are worked out, while the customers are
    // passed on in full.
    const { customers, invoices } = call.var.side.records;
    return reply(
      call,
      debtors(
        customers,
        rowsInAskedPeriod(call, invoices, ({ invoice_date }) => invoice_date),
      ),
    );
  })
  .get('/reports/creditors', (call) => {
    const { records } = call.var.side;
    return reply(
      call,
      creditors(
        records.suppliers,
        rowsInAskedPeriod(call, unpaidBills(records), ({ date }) => date),
      ),
    );
  })
  .get('/reports/truck-owners', replyWithOwners)
  .get('/trucks/owners/all', replyWithOwners)
  .get('/reports/truck-owners/:id', (call) => {
    const { account, side } = call.var;
    const owner = recordAt(call, side.records.owners, 'truck owner');
    // An owner's own record has the same id as their account. Accounts without the "Truck Owner"
    // role may open any owner.
    if (account.role_names.includes('Truck Owner') && owner.id !== account.id) {
      throw new Refusal(403, 'You can only open your own report.');
    }
    const days = call.req.query();
    // If both results have a field of the same name, the one from `ownerAccount` wins, because it
    // is spread last.
    return reply(call, { ...ownerFinances(side.records, owner, days), ...ownerAccount(side.records, owner, days) });
  })
  .get('/stats', (call) => reply(call, [companyFigures(call.var.side.records)]))
  .get('/dashboard/owners/asset-values', (call) => reply(call, assetValues(call.var.side.records)))
  .post('/reports/financial-export/email', async (call) => {
    await readFields(call, { recipients: listOf(email), subject: text, filename: text, zip_base64: text });
    return reply(call, { from: 'reports@harbo.example' }, 'Sent.');
  })
  .get('/tracking/fleet-daily-km', (call) => {
    // The default day stands in only for a missing `date`; an empty `date=` is passed on as it is.
    // Only `live=1` asks for live figures, so `live=true` does not.
    const { date = businessDay(), live } = call.req.query();
    return reply(call, fleetKilometres(call.var.side.name, call.var.side.records, date, live === '1'));
  })
  .post('/fleet/send-daily-km-digest', (call) => {
    const date = call.req.query('date') ?? businessDay();
    const { report_date, truck_count, total_km } = fleetKilometres(
      call.var.side.name,
      call.var.side.records,
      date,
      false,
    );
    return reply(call, { report_date, to: 'fleet@harbo.example', trucks: truck_count, total_km }, 'Sent.');
  });

/** Truck owners only get their own entry. */
function replyWithOwners(call: Call) {
  const { account, side } = call.var;
  // The status filter comes first, so an owner whose own entry doesn't pass it gets an empty list.
  const owners = ownersWithStatus(side.records, call.req.query('status'));
  const isOwner = account.role_names.includes('Truck Owner');
  return reply(call, isOwner ? owners.filter(({ id }) => id === account.id) : owners);
}

function replyWithExpenses(call: Call) {
  // Without `truck_ids`, expenses that belong to no truck are kept too. With real ids they drop
  // out, because their missing truck id is compared as an empty string.
  const truckIds = call.req.query('truck_ids')?.split(',');
  const expenses = countedExpenses(call.var.side.records).filter(
    ({ truck_id }) => !truckIds || truckIds.includes(truck_id ?? ''),
  );
  return reply(
    call,
    rowsInAskedPeriod(call, expenses, ({ expense_date }) => expense_date),
  );
}

function replyWithProfitLoss(call: Call) {
  // The period is applied to the start date of the route, and the profit and loss is then built
  // from the routes that remain.
  const routes = rowsInAskedPeriod(call, routesAskedFor(call), ({ start_date }) => start_date);
  return reply(call, profitLossByRegistration(call.var.side.records, routes));
}

function replyWithAnomalies(call: Call) {
  const { high_ratio: highRatio } = call.req.query();
  const { records } = call.var.side;
  const asked = rowsInAskedPeriod(call, records.routes, ({ start_date }) => start_date);
  // A missing or non-numeric ratio becomes NaN, and `||` replaces NaN as well as 0 with 1.8, while
  // "2.5" is used as 2.5. The expenses are not cut to the period; only the routes are.
  return reply(call, corridorAnomalies(asked, countedExpenses(records), Number(highRatio) || 1.8));
}

/** Routes of the requested trucks or registration name. Without either, all routes. */
function routesAskedFor(call: Call): readonly Route[] {
  const { registration_id: registrationId, truck_ids: truckIds } = call.req.query();
  const { routes, trucks } = call.var.side.records;
  if (!registrationId && !truckIds) return routes;
  // The two filters add up: with a registration name that covers trucks A and B and `truck_ids=C`,
  // the routes of A, B and C are returned.
  const asked = trucks.filter(
    ({ id, registration_name_id }) => registration_name_id === registrationId || truckIds?.split(',').includes(id),
  );
  return routes.filter(({ truck_id }) => asked.some(({ id }) => id === truck_id));
}
