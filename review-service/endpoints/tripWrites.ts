/*
 * Handles changes to trips and their routes: creating, starting, completing and reopening them,
 * and moving drivers. Trips are read through tripsOf, while changes to them are stored by trip id
 * in tripChanges. Handlers that update an entry there merge into it, so a new status does not lose
 * a changed driver, or the other way round. Routes are replaced directly in records.routes, and
 * the trip's present status is stored first. Together the handlers see to it that a trip closes
 * after its routes and a route reopens after its trip.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, reply } from '../call';
import {
  day,
  known,
  momentOrDay,
  oneOf,
  orElse,
  readFields,
  recordAt,
  recordIn,
  text,
  unchanged,
  wrongField,
} from '../fields';
import type { Records } from '../records/records';
import { NOTHING_TRACKED, type Route } from '../records/routes';
import type { Employee } from '../records/staff';
import { type Trip, tripsOf } from '../reports/trips';

const OPEN_ROUTES = 'Complete every route of this trip first.';

export const tripWriteEndpoints = endpoints()
  .get('/trips/driver-handover-status', (call) => reply(call, { ready: true }))
  .post('/trips', async (call) => {
    const { records } = call.var.side;
    // The fields sent as ids come back as whole records, hence the new names. Just `sent` can be
    // spread into the trip as it is.
    const {
      truck_id: truck,
      driver_id: driver,
      ...sent
    } = await readFields(call, {
      truck_id: recordIn(records.trucks),
      driver_id: recordIn(records.employees),
      start_date: day,
      description: orElse(text, ''),
    });
    // A truck can have one unfinished trip at a time, and a trip that has not started yet counts
    // too.
    if (openTrips(records).some(({ truck_id }) => truck_id === truck.id)) {
      return refuse(call, 409, 'This truck is on another open trip.');
    }
    // The next number follows the highest one and gaps are not filled: 101 and 103 give 104. This
    // needs numeric trip numbers, since a single NaN would make the maximum NaN.
    const numbers = tripsOf(records).map(({ trip_number }) => Number(trip_number));
    const trip: Trip = {
      id: randomUUID(),
      trip_number: String(Math.max(...numbers) + 1),
      ...sent,
      end_date: null,
      status: 'not_started',
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      customer_name: '',
      current_stage: '',
      ...driverNames(driver),
    };
    records.newTrips.unshift(trip);
    // Stores status and driver as a change from the start, so that the status does not depend on
    // routes added later.
    records.tripChanges.set(trip.id, { status: trip.status, ...driverNames(driver) });
    return reply(call, trip, 'Trip saved.');
  })
  .post('/trips/:id/start', (call) => {
    // Starting cannot be used to reopen a completed trip; that has its own path. A trip that is
    // already open passes and stays open.
    const { status } = recordAt(call, tripsOf(call.var.side.records), 'trip');
    if (status === 'closed') return refuse(call, 409, 'This trip is already completed. Only the office can reopen it.');
    return changeTrip(call, 'open');
  })
  .post('/trips/:id/reopen', (call) => changeTrip(call, 'open'))
  .post('/trips/:id/complete', (call) => changeTrip(call, 'closed'))
  .put('/trips/end/:id', (call) => changeTrip(call, 'closed'))
  .put('/trips/transfer-driver', async (call) => {
    const { records } = call.var.side;
    const trip = recordIn(tripsOf(records));
    const {
      from_trip_id: from,
      to_trip_id: to,
      driver_id: driver,
    } = await readFields(call, {
      from_trip_id: trip,
      to_trip_id: trip,
      driver_id: recordIn(records.employees),
      effective_at: momentOrDay,
      reason: text,
    });
    // These are strings and not null because driverOf falls back to the truck's own driver on
    // null, which would give the trip a driver again.
    const nobody = { driver_id: '', driver_first_name: '', driver_last_name: '' };
    // The old trip is cleared before the new one gets the driver. If both ids name the same trip,
    // the second write wins and the driver stays.
    records.tripChanges.set(from.id, { ...records.tripChanges.get(from.id), ...nobody });
    return giveDriver(call, to.id, driver);
  })
  .put('/trips/change-driver/:id/:driverId', async (call) => {
    const { records } = call.var.side;
    const trip = recordAt(call, tripsOf(records), 'trip');
    const driver = recordAt(call, records.employees, 'driver', 'driverId');
    await readFields(call, { effective_at: momentOrDay });
    // Uses driverOf so that a driver also counts as busy through the truck of an open trip that
    // names no driver. The trip itself is left out, so giving it the same driver again is no
    // conflict.
    const other = openTrips(records).find((open) => open.id !== trip.id && driverOf(records, open) === driver.id);
    if (!other) return giveDriver(call, trip.id, driver);
    // Names the trip that is in the way, so this answer is built by hand: refuse is given just a
    // status and a message.
    const details = {
      blocked: true,
      other_trip_id: other.id,
      other_trip_number: other.trip_number,
      other_truck_plate: other.truck_registration_number,
    };
    return call.json({ success: false, message: 'This driver is on another open trip.', details }, 409);
  })
  .post('/routes', async (call) => {
    const { records } = call.var.side;
    const { trip_id: trip } = await readFields(call, { trip_id: recordIn(tripsOf(records)) });
    const plan = await readPlan(call);
    // The truck comes from the trip and not from the request. Its plates and name are copied into
    // the route as they are at this moment.
    const truck = records.trucks.find(({ id }) => id === trip.truck_id);
    if (!truck) return refuse(call, 422, 'The truck of this trip no longer exists.');
    // Routes are numbered within their trip: the third route of trip 120 becomes "120-3".
    const count = records.routes.filter(({ trip_id }) => trip_id === trip.id).length;
    // The order of the spreads matters. The plan comes after the empty defaults, and the status
    // comes last so that none of them can set it.
    const route: Route = {
      id: randomUUID(),
      route_number: `${trip.trip_number}-${count + 1}`,
      current_stage: 'Loading',
      border_name: null,
      trip_id: trip.id,
      trip_number: trip.trip_number,
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      registration_name: truck.registration_name,
      trailer_registration_number: truck.trailer_registration_number,
      driver_name: `${trip.driver_first_name} ${trip.driver_last_name}`.trim(),
      driver_phone_number: null,
      ...NOTHING_TRACKED,
      invoice_number: null,
      ...plan,
      status: 'not_started',
    };
    // Saves the trip's status first, because it would otherwise follow from the new route.
    records.tripChanges.set(trip.id, { status: trip.status, ...records.tripChanges.get(trip.id) });
    records.routes.unshift(route);
    return reply(call, route, 'Route saved.');
  })
  .put('/routes/:id', async (call) => {
    const { trucks, employees } = call.var.side.records;
    // A request may hold just some of these fields, so truck and driver are tested below before
    // their values are copied.
    const {
      truck_id: truck,
      driver_id: driver,
      ...sent
    } = await readFields(call, {
      truck_id: unchanged(recordIn(trucks)),
      driver_id: unchanged(recordIn(employees)),
      border_name: unchanged(text),
      current_stage: unchanged(text),
      status: unchanged(oneOf('open', 'closed', 'failed')),
    });
    // The plan is read as a whole or not at all. A body with just a status leaves it alone, while
    // a body with just an end_date reads every plan field with the present route as `before`, so
    // that both dates are compared and route_name is built again.
    const isPlanned = Object.keys(await readBody(call)).some((name) => name in planFields(call));
    return changeRoute(call, {
      ...known(sent),
      ...(isPlanned && (await readPlan(call, recordAt(call, call.var.side.records.routes, 'route')))),
      ...(truck && { truck_id: truck.id, truck_registration_number: truck.registration_number }),
      ...(driver && { driver_name: driver.name }),
    });
  })
  .delete('/routes/:id', (call) => {
    const { routes, invoices, expenses } = call.var.side.records;
    const route = recordAt(call, routes, 'route');
    // Invoices and expenses refer to the route by id and would otherwise point to nothing.
    if ([...invoices, ...expenses].some(({ route_id }) => route_id === route.id)) {
      return refuse(call, 409, 'This route has invoices or expenses.');
    }
    // Needs the object from the list itself, because indexOf compares by identity.
    routes.splice(routes.indexOf(route), 1);
    return reply(call, null, 'Route deleted.');
  })
  .post('/routes/:id/start', (call) => {
    const { status } = recordAt(call, call.var.side.records.routes, 'route');
    if (status === 'closed')
      return refuse(call, 409, 'This route is already completed. Only the office can reopen it.');
    return changeRoute(call, { status: 'open' });
  })
  .post('/routes/:id/complete', (call) => changeRoute(call, { status: 'closed' }))
  .post('/routes/:id/reopen', (call) => {
    const { records } = call.var.side;
    const route = recordAt(call, records.routes, 'route');
    const trip = tripsOf(records).find(({ id }) => id === route.trip_id);
    // Keeps a closed trip from having an open route, the counterpart of the check in changeTrip. A
    // route whose trip is not found can still be reopened.
    if (trip?.status === 'closed') return refuse(call, 409, 'Reopen the trip first.');
    return changeRoute(call, { status: 'open' });
  });

/**
 * Counts each trip that is not closed, so not_started is included.
 */
function openTrips(records: Records): readonly Trip[] {
  return tripsOf(records).filter(({ status }) => status !== 'closed');
}

function driverOf({ trucks }: Records, { driver_id, truck_id }: Trip): string | null {
  // Takes the trip's own driver first, then the truck's, then null. A trip cleared by
  // transfer-driver holds a string and so does not reach the truck's driver.
  return driver_id ?? trucks.find(({ id }) => id === truck_id)?.driver_id ?? null;
}

function driverNames({ id, name }: Pick<Employee, 'id' | 'name'>) {
  // Uses the first two words of the name. A single word leaves the last name empty, and further
  // words are dropped.
  const [first = '', last = ''] = name.split(' ');
  return { driver_id: id, driver_first_name: first, driver_last_name: last };
}

function giveDriver(call: Call, tripId: string, driver: Employee) {
  const { tripChanges } = call.var.side.records;
  // Spreads the earlier changes first, so the stored status survives and the driver is replaced.
  tripChanges.set(tripId, { ...tripChanges.get(tripId), ...driverNames(driver) });
  return reply(call, null, 'Driver changed.');
}

/** Changes a trip's status. A trip can only be closed after all its routes, and its truck is busy until then. */
function changeTrip(call: Call, status: Trip['status']) {
  const { records } = call.var.side;
  const trip = recordAt(call, tripsOf(records), 'trip');
  // Routes that have not started or have failed also keep the trip from closing, because just
  // "closed" counts as done.
  const isDriven = records.routes.some((route) => route.trip_id === trip.id && route.status !== 'closed');
  if (status === 'closed' && isDriven) return refuse(call, 409, OPEN_ROUTES);
  records.tripChanges.set(trip.id, { ...records.tripChanges.get(trip.id), status });
  const truck = records.trucks.find(({ id }) => id === trip.truck_id);
  if (truck) {
    // Sets the count to 0 or 1 instead of adding and subtracting, so a repeated request gives the
    // same result. This fits the rule of one unfinished trip per truck.
    truck.open_trip_count = status === 'closed' ? 0 : 1;
    truck.open_trip_number = status === 'closed' ? null : trip.trip_number;
  }
  return reply(call, null, 'Trip saved.');
}

function changeRoute(call: Call, change: Partial<Route>) {
  const { records } = call.var.side;
  const route = recordAt(call, records.routes, 'route');
  const trip = tripsOf(records).find(({ id }) => id === route.trip_id);
  // tripsOf must run before the route is replaced below. That way the stored status is the one the
  // trip had before, and changing a route does not move its trip.
  if (trip) records.tripChanges.set(trip.id, { ...records.tripChanges.get(trip.id), status: trip.status });
  // An undefined value in `change` would overwrite the old one, so callers leave out fields that
  // were not sent.
  const changed = { ...route, ...change };
  records.routes[records.routes.indexOf(route)] = changed;
  return reply(call, changed, 'Route saved.');
}

/**
 * Built for each call because the customers belong to the call's records. Updating a route also
 * uses the names of these fields to see whether the plan is touched, so a field added here counts
 * there at once.
 */
function planFields(call: Call) {
  return {
    customer_id: recordIn(call.var.side.records.customers),
    initial_location: text,
    final_location: text,
    start_date: day,
    end_date: day,
    route_type: orElse(oneOf('going', 'return', 'service'), 'going'),
    route_description: orElse(text, ''),
  };
}

async function readPlan(call: Call, before?: Route) {
  const { customer_id: customer, ...sent } = await readFields(call, planFields(call), before);
  // Compares the days as text, which is the order of time for days written year first. A route may
  // start and end on the same day.
  if (sent.end_date < sent.start_date) throw wrongField('end_date', 'The end date is before the start date.');
  return {
    ...sent,
    route_name: `${sent.initial_location} - ${sent.final_location}`,
    customer_id: customer.id,
    customer_name: customer.customer_name,
  };
}
