/*
 * Answers questions about the costs of trucks, without changing records. Several paths here are
 * shared with other handlers: a request that lacks the query value this code looks for is passed
 * on with next(). These endpoints therefore have to be registered before the general ones.
 * Expenses come from countedExpenses and get details of their route, while monthly expenses are
 * sent as they are stored.
 */
import { type Call, endpoints, reply } from '../call';
import { datedWithin, pageOf } from '../listPages';
import { countedExpenses } from '../records/expenses';

export const truckCostEndpoints = endpoints()
  .get('/trucks/registration-assignments', (call) => {
    const { truck_ids: truckIds } = call.req.query();
    const { registrationPeriods } = call.var.side.records;
    // Stays undefined when no truck_ids are sent, which below means every truck. Ids must match
    // exactly, so "a, b" with a space would not find b.
    const wanted = truckIds?.split(',');
    return reply(
      call,
      registrationPeriods.filter(({ truck_id }) => !wanted || wanted.includes(truck_id)),
    );
  })
  .get('/expenses/trucks/:id', (call) => reply(call, pageOf(call, costsOfTruck(call, call.req.param('id'))).items))
  .get('/expenses', (call, next) => {
    const truckId = call.req.query('truck_id');
    // Sends all costs of the truck at once, while the path with the truck's id sends one page of
    // the same list.
    return truckId ? reply(call, costsOfTruck(call, truckId)) : next();
  })
  .get('/monthly-expenses', (call, next) => {
    const truckId = call.req.query('truck_id');
    const { monthlyExpenses } = call.var.side.records;
    return truckId
      ? reply(
          call,
          monthlyExpenses.filter(({ truck_id }) => truck_id === truckId),
        )
      : next();
  })
  .get('/reports/expenses', (call, next) =>
    call.req.query('mode') === 'expense_type_export' ? replyWithCosts(call) : next(),
  );

/** A truck's costs in the format of the oldest server, where suppliers have an id but no name. */
function costsOfTruck(call: Call, truckId: string) {
  const { records } = call.var.side;
  return countedExpenses(records)
    .filter(({ truck_id }) => truck_id === truckId)
    .map(({ supplier_name, ...expense }) => {
      // A cost without a known route still appears. Its four route fields are then undefined.
      const route = records.routes.find(({ id }) => id === expense.route_id);
      return {
        ...expense,
        route_from: route?.initial_location,
        route_to: route?.final_location,
        route_status: route?.status,
        trip_number: route?.trip_number,
      };
    });
}

/**
 * Finds costs by the truck's current registration name, or by truck id. The ids also find trucks that have changed
 * their name.
 */
function replyWithCosts(call: Call) {
  const { from, to, registrations = '', truck_ids: truckIds = '' } = call.req.query();
  const { records } = call.var.side;
  // Splitting an empty text gives one empty entry. Removing it keeps the list empty, which is how
  // an unfiltered request is recognised below.
  const names = registrations.toLowerCase().split(',').filter(Boolean);
  const ids = truckIds.split(',').filter(Boolean);
  // The two maps save a search through all trucks and routes for each expense.
  const truckById = new Map(records.trucks.map((truck) => [truck.id, truck]));
  const routeById = new Map(records.routes.map((route) => [route.id, route]));
  const dated = datedWithin(countedExpenses(records), ({ expense_date }) => expense_date, from, to);
  const rows = dated.flatMap((expense) => {
    const truck = truckById.get(expense.truck_id ?? '');
    const name = truck?.registration_name ?? null;
    // With neither names nor ids, every cost is asked for. Otherwise one match is enough: if a
    // truck was renamed from A to B, asking for A with the truck's id still finds it by id.
    const isAsked = names.length + ids.length === 0 || names.includes(String(name).toLowerCase());
    // Inside flatMap an empty list drops the expense, and an object becomes one row.
    if (!isAsked && !ids.includes(expense.truck_id ?? '')) return [];
    const route = routeById.get(expense.route_id ?? '');
    // The name is the truck's current one, or null if no truck is found, even if the cost dates
    // from before a change of name.
    return {
      ...expense,
      registration_name: name,
      route: route && {
        id: route.id,
        route_name: route.route_name,
        route_type: route.route_type,
        initial_location: route.initial_location,
        final_location: route.final_location,
        invoice_number: route.invoice_number,
        trip: { trip_number: route.trip_number },
      },
    };
  });
  return reply(call, rows);
}
