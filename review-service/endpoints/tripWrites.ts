import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import { type Trip, tripsOf } from '../reports/trips';

type Body = Readonly<Record<string, unknown>>;

const NO_TRIP = 'This trip no longer exists.';
const NO_ROUTE = 'This route no longer exists.';
const OPEN_ROUTES = 'Complete every route of this trip first.';

export const tripWriteEndpoints = endpoints()
  .get('/trips/driver-handover-status', (call) => reply(call, { ready: true }))
  .post('/trips', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const truck = records.trucks.find(({ id }) => id === textField(body, 'truck_id'));
    const driver = records.employees.find(({ id }) => id === textField(body, 'driver_id'));
    if (!truck) return refuseFields(call, { truck_id: 'The truck is required.' });
    if (!driver) return refuseFields(call, { driver_id: 'The driver is required.' });
    if (openTrips(records).some(({ truck_id }) => truck_id === truck.id)) {
      return refuse(call, 409, 'This truck is on another open trip.');
    }
    const numbers = tripsOf(records).map(({ trip_number }) => Number(trip_number));
    const trip: Trip = {
      id: randomUUID(),
      trip_number: String(Math.max(...numbers) + 1),
      description: textField(body, 'description'),
      start_date: textField(body, 'start_date'),
      end_date: null,
      status: 'not_started',
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      customer_name: '',
      current_stage: '',
      ...driverNames(driver),
    };
    records.newTrips.unshift(trip);
    records.tripChanges.set(trip.id, { status: trip.status, ...driverNames(driver) });
    return reply(call, trip, 'Trip saved.');
  })
  .post('/trips/:id/start', (call) => changeTrip(call, 'open'))
  .post('/trips/:id/reopen', (call) => changeTrip(call, 'open'))
  .post('/trips/:id/complete', (call) => changeTrip(call, 'closed'))
  .put('/trips/end/:id', (call) => changeTrip(call, 'closed'))
  .put('/trips/transfer-driver', async (call) => {
    const body = await readBody(call);
    const trip = textField(body, 'to_trip_id');
    call.var.side.records.tripChanges.set(textField(body, 'from_trip_id'), {
      ...call.var.side.records.tripChanges.get(textField(body, 'from_trip_id')),
      driver_id: '',
      driver_first_name: '',
      driver_last_name: '',
    });
    return giveDriver(call, trip, textField(body, 'driver_id'));
  })
  .put('/trips/change-driver/:id/:driverId', (call) => {
    const { records } = call.var.side;
    const { id, driverId } = call.req.param();
    const other = openTrips(records).find((trip) => trip.id !== id && driverOf(records, trip) === driverId);
    if (!other) return giveDriver(call, id, driverId);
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
    const body = await readBody(call);
    const trip = tripsOf(records).find(({ id }) => id === textField(body, 'trip_id'));
    const truck = records.trucks.find(({ id }) => id === trip?.truck_id);
    if (!trip || !truck) return refuse(call, 404, NO_TRIP);
    const count = records.routes.filter(({ trip_id }) => trip_id === trip.id).length;
    const route: Route = {
      id: randomUUID(),
      route_number: `${trip.trip_number}-${count + 1}`,
      current_stage: 'Loading',
      border_name: null,
      current_position: null,
      tracking_date: null,
      trip_id: trip.id,
      trip_number: trip.trip_number,
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      registration_name: truck.registration_name,
      trailer_registration_number: truck.trailer_registration_number,
      driver_name: `${trip.driver_first_name} ${trip.driver_last_name}`.trim(),
      driver_phone_number: null,
      tracking_summary: NOTHING_TRACKED,
      invoice_number: null,
      ...plannedFields(records, body),
      status: 'not_started',
    };
    // The trip keeps its own state, whatever its routes say.
    records.tripChanges.set(trip.id, { status: trip.status, ...records.tripChanges.get(trip.id) });
    records.routes.unshift(route);
    return reply(call, route, 'Route saved.');
  })
  .put('/routes/:id', async (call) => {
    const body = await readBody(call);
    const { records } = call.var.side;
    const truck = records.trucks.find(({ id }) => id === textField(body, 'truck_id'));
    const driver = records.employees.find(({ id }) => id === textField(body, 'driver_id'));
    return changeRoute(call, {
      ...('customer_id' in body && plannedFields(records, body)),
      ...('border_name' in body && { border_name: textField(body, 'border_name') }),
      ...(truck && { truck_id: truck.id, truck_registration_number: truck.registration_number }),
      ...(driver && { driver_name: driver.name }),
      ...('current_stage' in body && { current_stage: textField(body, 'current_stage') }),
    });
  })
  .delete('/routes/:id', (call) => {
    const { routes, invoices } = call.var.side.records;
    const place = routes.findIndex(({ id }) => id === call.req.param('id'));
    if (place < 0) return refuse(call, 404, NO_ROUTE);
    if (invoices.some(({ route_id }) => route_id === routes[place]?.id)) {
      return refuse(call, 409, 'This route has an invoice.');
    }
    routes.splice(place, 1);
    return reply(call, null, 'Route deleted.');
  })
  .post('/routes/:id/start', (call) => changeRoute(call, { status: 'open' }))
  .post('/routes/:id/complete', (call) => changeRoute(call, { status: 'closed' }))
  .post('/routes/:id/reopen', (call) => {
    const { records } = call.var.side;
    const route = records.routes.find(({ id }) => id === call.req.param('id'));
    const trip = tripsOf(records).find(({ id }) => id === route?.trip_id);
    if (trip?.status === 'closed') return refuse(call, 409, 'Reopen the trip first.');
    return changeRoute(call, { status: 'open' });
  });

const NOTHING_TRACKED: Route['tracking_summary'] = {
  route: '',
  driver_name: null,
  driver_phone: null,
  current_location: null,
  loading_date: null,
  depature_date: null,
  arrive_date: null,
  offloading_date: null,
  border_dates: null,
  iddle_time_depart: 0,
  iddle_time_offloading: 0,
};

function openTrips(records: Records): readonly Trip[] {
  return tripsOf(records).filter(({ status }) => status !== 'closed');
}

function driverOf({ trucks }: Records, { driver_id, truck_id }: Trip): string | null {
  return driver_id ?? trucks.find(({ id }) => id === truck_id)?.driver_id ?? null;
}

function driverNames({ id, name }: { readonly id: string; readonly name: string }) {
  const [first = '', last = ''] = name.split(' ');
  return { driver_id: id, driver_first_name: first, driver_last_name: last };
}

function giveDriver(call: Call, tripId: string, driverId: string) {
  const { employees, tripChanges } = call.var.side.records;
  const driver = employees.find(({ id }) => id === driverId);
  if (!driver) return refuse(call, 404, 'This driver no longer exists.');
  tripChanges.set(tripId, { ...tripChanges.get(tripId), ...driverNames(driver) });
  return reply(call, null, 'Driver changed.');
}

/** A trip closes only after its routes, and holds its truck until then. */
function changeTrip(call: Call, status: Trip['status']) {
  const { records } = call.var.side;
  const trip = tripsOf(records).find(({ id }) => id === call.req.param('id'));
  if (!trip) return refuse(call, 404, NO_TRIP);
  const isDriven = records.routes.some((route) => route.trip_id === trip.id && route.status !== 'closed');
  if (status === 'closed' && isDriven) return refuse(call, 409, OPEN_ROUTES);
  records.tripChanges.set(trip.id, { ...records.tripChanges.get(trip.id), status });
  const truck = records.trucks.find(({ id }) => id === trip.truck_id);
  if (truck) {
    truck.open_trip_count = status === 'closed' ? 0 : 1;
    truck.open_trip_number = status === 'closed' ? null : trip.trip_number;
  }
  return reply(call, null, 'Trip saved.');
}

function changeRoute(call: Call, change: Partial<Route>) {
  const { records } = call.var.side;
  const place = records.routes.findIndex(({ id }) => id === call.req.param('id'));
  const route = records.routes[place];
  if (!route) return refuse(call, 404, NO_ROUTE);
  const trip = tripsOf(records).find(({ id }) => id === route.trip_id);
  if (trip) records.tripChanges.set(trip.id, { ...records.tripChanges.get(trip.id), status: trip.status });
  records.routes[place] = { ...route, ...change };
  return reply(call, records.routes[place], 'Route saved.');
}

function plannedFields({ customers }: Records, body: Body) {
  const [from, to] = [textField(body, 'initial_location'), textField(body, 'final_location')];
  const customer = customers.find(({ id }) => id === textField(body, 'customer_id'));
  const type = textField(body, 'route_type');
  const route_type: Route['route_type'] = type === 'return' || type === 'service' ? type : 'going';
  return {
    route_name: `${from} - ${to}`,
    route_type,
    initial_location: from,
    final_location: to,
    start_date: textField(body, 'start_date'),
    end_date: textField(body, 'end_date'),
    customer_id: customer?.id ?? '',
    customer_name: customer?.customer_name ?? '',
    route_description: textField(body, 'route_description'),
  };
}
