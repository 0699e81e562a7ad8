/*
 * Answers reads about trucks, trailers, their documents, trips and open routes. Truck income and
 * costs are worked out in `trucksWithFinance`, which `/trucks` then narrows to the trucks that
 * `trucksFor` returns for the call. Delivery notes, tracking summaries and positions aren't read
 * from tables of their own: they are derived from the open routes on each request, so they
 * disappear once a route is no longer open.
 */
import { endpoints, reply } from '../call';
import { recordAt } from '../fields';
import { groupedBy, rowsInAskedPeriod, sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import { tripsOf, withTotals } from '../reports/trips';
import { rowsOfVisibleTrucks, trailersFor, trucksFor } from '../rights';

export const fleetEndpoints = endpoints()
  .get('/trucks', (call) => {
    const own = trucksFor(call);
    // Finance is included unless the query says exactly `0`; leaving the parameter out includes
    // it.
    if (call.req.query('include_finance') === '0') return reply(call, own);
    const ids = new Set(own.map(({ id }) => id));
    // Finance is computed for the whole fleet first and filtered by id afterwards, so the result
    // keeps the fleet's order and not that of `own`.
    return reply(
      call,
      trucksWithFinance(call.var.side.records).filter(({ id }) => ids.has(id)),
    );
  })
  .get('/reports/trucks', (call) => reply(call, trucksWithFinance(call.var.side.records)))
  .get('/metadata/trucks', (call) =>
    reply(
      call,
      call.var.side.records.trucks.map(({ id, registration_number, truck_model, status }) => ({
        id,
        registration_number,
        truck_model,
        status,
      })),
    ),
  )
  .get('/trailers', (call) => reply(call, trailersFor(call)))
  .get('/trucks/documents', (call) => {
    const truckDocuments = rowsOfVisibleTrucks(call, call.var.side.records.truckDocuments);
    const truckId = call.req.query('truck_id');
    return reply(call, truckId ? truckDocuments.filter(({ truck_id }) => truck_id === truckId) : truckDocuments);
  })
  .get('/trucks/documents/expiring', (call) => {
    // Text that isn't a number becomes NaN, which fails the comparison below and gives an empty
    // list.
    const days = Number(call.req.query('days') ?? 30);
    const papers = rowsOfVisibleTrucks(call, call.var.side.records.truckDocuments);
    // Papers already expired have a negative count and are left out. With `days=7`, papers with 0
    // and 7 days left stay, while -1 and 8 are dropped.
    return reply(
      call,
      papers.filter(({ days_until_expiry: left }) => left >= 0 && left <= days),
    );
  })
  .get('/trailers/documents', (call) => reply(call, call.var.side.records.trailerDocuments))
  .get('/routes/documents', (call) => reply(call, openRoutes(call.var.side.records).map(deliveryNote)))
  .get('/reports/trips', (call) =>
    reply(
      call,
      rowsInAskedPeriod(call, tripsOf(call.var.side.records), ({ start_date }) => start_date),
    ),
  )
  .get('/reports/trips/:id', (call) => {
    const { records } = call.var.side;
    // `withTotals` works on a list, so the single trip is wrapped in one and taken out again.
    return reply(call, withTotals([recordAt(call, tripsOf(records), 'trip')], records)[0]);
  })
  .get('/routes/active/tracking', (call) => reply(call, openRoutes(call.var.side.records)))
  .get('/tracking-summaries', (call) => reply(call, openRoutes(call.var.side.records).map(wayOf)))
  .get('/positions', (call) => reply(call, openRoutes(call.var.side.records).flatMap(positionOf)));

function openRoutes({ routes }: Records): readonly Route[] {
  return routes.filter(({ status }) => status === 'open');
}

/** The trucks with their total income and costs in shillings. */
export function trucksWithFinance(records: Records) {
  const { trucks, routes, invoices, monthlyExpenses } = records;
  // Invoices are tied to a truck only through their route. An invoice whose route isn't found is
  // grouped under undefined, so no truck gets its income.
  const truckOfRoute = new Map(routes.map(({ id, truck_id }) => [id, truck_id]));
  const earned = groupedBy(invoices, ({ route_id }) => truckOfRoute.get(route_id));
  const spent = groupedBy(countedExpenses(records), ({ truck_id }) => truck_id);
  const monthly = groupedBy(monthlyExpenses, ({ truck_id }) => truck_id);
  // A truck missing from a group counts 0 there, so it still gets a full row. Invoices of 900,
  // expenses of 500 and monthly costs of 100 give a net profit of 300.
  return trucks.map((truck) => {
    const income = sumOf(earned.get(truck.id) ?? [], ({ total_amount }) => total_amount);
    const direct = sumOf(spent.get(truck.id) ?? [], ({ total_amount }) => total_amount);
    const indirect = sumOf(monthly.get(truck.id) ?? [], ({ amount }) => amount);
    return {
      ...truck,
      total_truck_invoice: income,
      total_truck_expenses: direct,
      total_truck_monthly_indirect: indirect,
      total_truck_net_profit: income - direct - indirect,
    };
  });
}

/**
 * The note takes the route's own id, so `id` and `route_id` are equal.
 */
function deliveryNote({ id, route_name, trip_number, truck_registration_number, start_date }: Route) {
  return {
    id,
    name: `Delivery note ${trip_number} · ${route_name}`,
    route_id: id,
    truck_registration_number,
    issued_date: start_date,
    status: 'open',
  };
}

/**
 * Any route type other than `going` gets the RT prefix: trip 12 becomes `GO-12` when going and
 * `RT-12` otherwise.
 */
function wayOf(route: Route) {
  const { id, trip_number, route_type, current_stage, initial_location, final_location, current_position } = route;
  return {
    id,
    slug: `${route_type === 'going' ? 'GO' : 'RT'}-${trip_number}`,
    stage: current_stage,
    from: initial_location,
    to: final_location,
    position: current_position,
    notes: null,
    is_active: true,
  };
}

/**
 * Returns a list so that `flatMap` can drop routes without a known position.
 */
function positionOf({ id, current_position, tracking_date, truck_registration_number, current_stage }: Route) {
  if (!current_position) return [];
  return [{ id, name: current_position, date: tracking_date, truck_registration_number, status: current_stage }];
}
