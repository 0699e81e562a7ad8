/*
 * Follows trucks on their routes: lists tracked routes, posts positions, and records the times of
 * stages and border crossings. Two stores are involved: the routes themselves, whose objects are
 * replaced by changed copies, and `routeRecordings`, which holds stage times, borders and the
 * automatic update setting by route id. Positions go through `postPosition` and the recordings
 * through `record`. Stage and border ids begin with the route id, which is how a handler finds the
 * route.
 */
import { type Call, endpoints, Refusal, reply } from '../call';
import { day, email, flag, idIn, listOf, momentOrDay, optional, orElse, readFields, recordAt, text } from '../fields';
import { rowsInAskedPeriod } from '../listPages';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import { liveVehicles } from '../reports/liveVehicles';
import { type RouteRecordings, recordingsOf, trackedRoute } from '../reports/trackedRoutes';
import { trucksFor } from '../rights';

const NO_STAGE = 'This stage no longer exists.';
/** The name in the tracking summary for each path's time. "depature" is misspelt there too. */
const TIMES = [
  ['loading/start-date', 'loading'],
  ['loading/end-date', 'loading_end'],
  ['departure', 'depature'],
  ['arrive', 'arrive'],
  ['offloading/start-date', 'offloading'],
  ['offloading/end-date', 'offloading_end'],
] as const;

export const trackingEndpoints = endpoints()
  .get('/tracking', (call) => reply(call, trackedRoutes(call)))
  .get('/reports/tracking', (call) => reply(call, trackedRoutes(call)))
  .get('/tracking/vehicles/live', (call) =>
    reply(call, liveVehicles(call.var.side.records, call.req.query('names') === '1', trucksFor(call))),
  )
  .get('/tracking/report-emails', (call) =>
    reply(call, { emails: call.var.side.records.reportEmails.get(call.req.query('customer_id') ?? '') ?? [] }),
  )
  .post('/tracking/report-emails', async (call) => {
    const { customers, reportEmails } = call.var.side.records;
    const { emails, customer_id } = await readFields(call, {
      emails: orElse(listOf(email), []),
      customer_id: orElse(idIn(customers), ''),
    });
    // Replaces the customer's whole list, so addresses that are not sent again are dropped.
    reportEmails.set(customer_id, emails);
    return reply(call, { emails }, 'Saved.');
  })
  .post('/reports/tracking/email', async (call) => {
    const { records } = call.var.side;
    const { customer_id: customer } = await readFields(call, { customer_id: optional(idIn(records.customers)) });
    // Without a customer, each one with an open route gets a single file. The set removes repeats:
    // three open routes for two customers give two files.
    const files = customer ? [customer] : [...new Set(openRoutes(records).map(({ customer_id }) => customer_id))];
    return reply(call, { files, to: ['tracking@harbo.example'] }, 'Sent.');
  })
  .post('/positions/gps-current-bulk', async (call) => {
    const { confirm } = await readFields(call, { confirm: flag });
    const { records } = call.var.side;
    // The vehicle is undefined when no live one carries the route's registration number.
    const routes = openRoutes(records).map((route) => ({ route, vehicle: vehicleOf(records, route) }));
    const fresh = routes.filter(({ vehicle }) => vehicle?.status === 'online');
    // Say ten routes are open, six with an online vehicle, three offline and one without any. Then
    // `noLive` is 1, `stale` is 3 and six are eligible.
    const counts = {
      noLive: routes.filter(({ vehicle }) => !vehicle).length,
      stale: routes.filter(({ vehicle }) => vehicle?.status === 'offline').length,
    };
    // The first call, without `confirm`, is a preview that writes nothing. The vehicles are looked
    // up afresh on the confirming call, so its numbers can differ from the preview.
    if (!confirm) return reply(call, { ...counts, eligible: fresh.length });
    for (const { route, vehicle } of fresh) postPosition(records, route, vehicle?.locationLabel ?? '');
    // `problems` lists every route that wasn't posted, both those with an offline vehicle and
    // those with none. In the example above that makes four.
    return reply(call, {
      ...counts,
      posted: fresh.length,
      duplicate: 0,
      failed: 0,
      postedLines: fresh.map(({ route, vehicle }) => `${route.truck_registration_number} — ${vehicle?.locationLabel}`),
      problems: routes
        .filter(({ vehicle }) => vehicle?.status !== 'online')
        .map(({ route }) => ({ plate: route.truck_registration_number, outcome: 'stale', reason: 'No fresh fix' })),
    });
  })
  .post('/positions/:id/gps-current', async (call) => {
    const { records } = call.var.side;
    const route = openRoutes(records).find(({ id }) => id === call.req.param('id'));
    // Stays undefined if the route isn't open or has no live vehicle. Those cases and a vehicle
    // without a place name share the one answer below.
    const place = route && vehicleOf(records, route)?.locationLabel;
    if (!place) return reply(call, { available: false, message: "This truck's tracker isn't sending a position." });
    const { confirm } = await readFields(call, { confirm: flag });
    // Without `confirm` the caller only learns the place and nothing is stored.
    if (confirm) postPosition(records, route, place);
    return reply(call, { available: true, place, stayDetail: '2h 10m' });
  })
  .post('/positions/:id', async (call) => {
    const { records } = call.var.side;
    // A position typed in by hand is accepted for a route in any status, unlike the GPS ones, and
    // carries the day sent with it.
    const route = recordAt(call, records.routes, 'route');
    const { position, position_date } = await readFields(call, { position: text, position_date: day });
    postPosition(records, route, position, position_date);
    return reply(call, null, 'Position saved.');
  })
  .put('/routes/:step{start|close|fail}/:id', (call) => {
    const { records } = call.var.side;
    const route = recordAt(call, records.routes, 'route');
    const step = call.req.param('step');
    // The path pattern allows only three steps, so whatever is neither start nor close is fail.
    const status = step === 'start' ? 'open' : step === 'close' ? 'closed' : 'failed';
    // Puts a changed copy in the list instead of editing the route. An object fetched before this
    // still has the old status.
    records.routes[records.routes.indexOf(route)] = { ...route, status };
    return reply(call, null, 'Route saved.');
  })
  .patch('/routes/:id/gps-auto', async (call) => {
    const { enabled } = await readFields(call, { enabled: flag });
    return record(call, call.req.param('id'), () => ({ autoUpdate: enabled ? 'on' : 'off' }));
  })
  .post('/tracking/borders/:stageId', async (call) => {
    const border = await readFields(call, { border_name: text, arrive_at: momentOrDay });
    // The route id is the part before the first dot, so "r7.loading" gives "r7". Route ids must
    // not contain a dot themselves.
    const [routeId = ''] = call.req.param('stageId').split('.');
    return record(call, routeId, ({ borders }) => {
      // The number continues from the borders already there: the third on route r7 becomes
      // "r7.border.3". Nothing here removes a border, so the numbers don't repeat. `depart_at`
      // stays null until the truck leaves.
      return { borders: [...borders, { ...border, id: `${routeId}.border.${borders.length + 1}`, depart_at: null }] };
    });
  })
  .put('/tracking/borders/:id', async (call) => {
    const id = call.req.param('id');
    const { depart_at } = await readFields(call, { depart_at: momentOrDay });
    // The border's id starts with its route's id, so "r7.border.2" leads to r7. The other borders
    // are passed on unchanged, because the returned list replaces the old one.
    return record(call, id.split('.')[0] ?? '', ({ borders }) => ({
      borders: borders.map((border) => (border.id === id ? { ...border, depart_at } : border)),
    }));
  });

// Registers one endpoint for each entry when the module loads. They differ only in the field they
// fill.
for (const [path, field] of TIMES) {
  trackingEndpoints.put(`/tracking/${path}/:stageId`, async (call) => {
    const { started_at: at } = await readFields(call, { started_at: momentOrDay });
    const [routeId = ''] = call.req.param('stageId').split('.');
    // The earlier times are spread in first; without them, saving one stage would erase the
    // others.
    return record(call, routeId, ({ times }) => ({ times: { ...times, [field]: at } }));
  });
}

function openRoutes({ routes }: Records): readonly Route[] {
  return routes.filter(({ status }) => status === 'open');
}

/** Customers only see routes with their own cargo, whatever filter they send. */
function trackedRoutes(call: Call) {
  const { side, account } = call.var;
  const { filter = 'all', customer } = call.req.query();
  const own = side.records.customers.find(({ email }) => email === account.email)?.id;
  // For an account with the customer role the `customer` parameter is ignored and the id found by
  // email is used instead.
  const wanted = account.role_names.includes('Customer') ? own : customer;
  return rowsInAskedPeriod(call, side.records.routes, ({ start_date }) => start_date)
    .filter(({ status, customer_id }) => {
      // Despite its name, `isOpen` is also true for routes of any status when the filter is `all`,
      // the default, or `posted_today`. Other filter values leave only open routes.
      const isOpen = status === 'open' || filter === 'all' || filter === 'posted_today';
      return isOpen && (!wanted || customer_id === wanted);
    })
    .map((route) => trackedRoute(side.records, route));
}

function vehicleOf(records: Records, { truck_registration_number }: Route) {
  // Live vehicles are matched by name against the registration number, so both must be written
  // exactly alike.
  return liveVehicles(records, true).vehicles.find(({ name }) => name === truck_registration_number);
}

function postPosition(records: Records, route: Route, position: string, day = today()): void {
  // Saves the GPS position first. Otherwise the tracker would seem to jump to the new position.
  records.routeRecordings.set(route.id, recordingsOf(records, route));
  // `route` must be the object currently in the list, since `indexOf` compares identity and this
  // line swaps in a copy. Whoever posts twice has to fetch the route again in between. The place
  // is written both on the route and in its summary, which keeps the two in step.
  records.routes[records.routes.indexOf(route)] = {
    ...route,
    current_position: position,
    tracking_date: day,
    tracking_summary: { ...route.tracking_summary, current_location: position },
  };
}

function today(): string {
  // The first ten characters of the ISO form are the day, in UTC.
  return new Date().toISOString().slice(0, 10);
}

/**
 * Changes what is recorded for one route. `change` gets the current recordings and returns only
 * the parts that differ. The merge is shallow, so a returned `times` or `borders` replaces the old
 * one and must be complete. An unknown route id ends in a 404 before anything is stored.
 */
function record(call: Call, routeId: string, change: (before: RouteRecordings) => Partial<RouteRecordings>) {
  const { records } = call.var.side;
  const route = records.routes.find(({ id }) => id === routeId);
  if (!route) throw new Refusal(404, NO_STAGE);
  const before = recordingsOf(records, route);
  records.routeRecordings.set(routeId, { ...before, ...change(before) });
  return reply(call, null, 'Saved.');
}
