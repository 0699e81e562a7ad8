/*
 * Answers the screens that read trips, and changes no records. Each request takes its trips from
 * tripsOf and joins routes, costs or invoices to them by id. The finance summary and the fleet
 * export both select trips through tripsAskedFor, so the same filters cover the same trips in
 * both. The plain list filters by truck and is paged.
 */
import { type Call, endpoints, refuse, reply } from '../call';
import { datedWithin, groupedBy, pageOf, searched } from '../listPages';
import { fleetExport } from '../reports/fleetExport';
import { tripsOf, withTotals } from '../reports/trips';
import { financeSummary, routesWithCosts, tripWorkspace } from '../reports/tripWorkspace';

export const tripEndpoints = endpoints()
  .get('/trips', (call) => {
    const { truck_id: truckId, include_routes: withRoutes } = call.req.query();
    const trips = allTrips(call).filter((trip) => !truckId || trip.truck_id === truckId);
    // Takes the page first, so that totals are worked out just for the trips that are sent.
    const items = withTotals(pageOf(call, trips).items, call.var.side.records);
    if (withRoutes !== 'true' || call.var.side.style === 'loose') return reply(call, items);
    // Groups the routes once instead of searching them for each trip. A trip without routes gets
    // an empty list below.
    const routes = groupedBy(routesWithCosts(call.var.side.records), ({ trip_id }) => trip_id);
    return reply(
      call,
      items.map((trip) => ({ ...trip, routes: routes.get(trip.id) ?? [] })),
    );
  })
  .get('/trips/finance-summary', (call) =>
    reply(call, financeSummary(call.var.side.records, new Set(tripsAskedFor(call).map(({ id }) => id)))),
  )
  .get('/trips/fleet-export', (call) => {
    const { status = 'all', sort, dateRange = 'all', q } = call.req.query();
    // Sorts a copy because sort changes its array. Newest first is the default, and a `sort` other
    // than "oldest" keeps it.
    const trips = [...tripsAskedFor(call)].sort((a, b) => b.start_date.localeCompare(a.start_date));
    if (sort === 'oldest') trips.reverse();
    // Describes the selection for the export, for example "Status: open · Dates: month · Search:
    // cement". The search part is left out when nothing was searched.
    const filters = [`Status: ${status}`, `Dates: ${dateRange}`, ...(q ? [`Search: ${q}`] : [])].join(' · ');
    return reply(call, fleetExport(call.var.side.records, trips, filters));
  })
  .get('/trips/:id', (call) => {
    const trip = allTrips(call).find(({ id }) => id === call.req.param('id'));
    if (!trip) return refuse(call, 404, 'This trip no longer exists.');
    const routes = routesWithCosts(call.var.side.records).filter(({ trip_id }) => trip_id === trip.id);
    return reply(call, { ...trip, routes });
  })
  .get('/trips/:id/workspace', (call) => {
    const workspace = tripWorkspace(call.var.side.records, call.req.param('id'));
    return workspace ? reply(call, workspace) : refuse(call, 404, 'This trip no longer exists.');
  })
  // Versions of the company's server have different paths for this.
  .on('GET', ['/trips/:id/routes', '/trip-routes/:id', '/routes/trip/:id', '/tracking/trip/:id'], (call) =>
    reply(
      call,
      routesWithCosts(call.var.side.records).filter(({ trip_id }) => trip_id === call.req.param('id')),
    ),
  )
  .get('/invoices/trucks/:id', (call) => {
    const { invoices, routes } = call.var.side.records;
    const ofTruck = routes.filter(({ truck_id }) => truck_id === call.req.param('id'));
    // Invoices are tied to a truck through their route. This map from route id to trip id both
    // decides which invoices belong and supplies their trip_id.
    const trips = new Map(ofTruck.map(({ id, trip_id }) => [id, trip_id]));
    const billed = invoices
      .filter(({ route_id }) => trips.has(route_id))
      .map((invoice) => ({ ...invoice, trip_id: trips.get(invoice.route_id) }));
    return reply(call, pageOf(call, billed).items);
  });

function allTrips(call: Call) {
  return tripsOf(call.var.side.records);
}

/** Applies the filters of the trips screen. */
function tripsAskedFor(call: Call) {
  const { status = 'all', dateRange = 'all', q, ...days } = call.req.query();
  const routes = groupedBy(call.var.side.records.routes, ({ trip_id }) => trip_id);
  // Adds the customer names of a trip's routes as one text, so that the search can look through
  // them. The added field stays on the trips that are returned.
  const trips = allTrips(call).map((trip) => ({
    ...trip,
    customers: routes
      .get(trip.id)
      ?.map(({ customer_name }) => customer_name)
      .join(' '),
  }));
  const found = searched(trips, q).filter((trip) => status === 'all' || trip.status === status);
  // This is the day in UTC, which near midnight can differ from the local day.
  const today = new Date().toISOString().slice(0, 10);
  // On 2030-05-17, "today" starts at 2030-05-17 and "month" at 2030-05-01. Another value, such as
  // "all", finds no entry and sets no first day.
  const from = { today, month: `${today.slice(0, 8)}01`, custom: days.from }[dateRange];
  // The `to` of the request counts just for a custom range, so it has no effect on "today" or
  // "month".
  return datedWithin(found, ({ start_date }) => start_date, from, dateRange === 'custom' ? days.to : '');
}
