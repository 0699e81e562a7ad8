import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Records } from '../records/records';
import type { Trailer } from '../records/trailers';
import type { Truck } from '../records/trucks';

type Body = Readonly<Record<string, unknown>>;

const GONE = 'This truck no longer exists.';
const TRAILER_GONE = 'This trailer no longer exists.';
const TRACKING_PROFILES = ['Safari Track', 'Barabara GPS', 'Wialon Local'];

/** Trucks and trailers as the office keeps them. */
export const truckWriteEndpoints = endpoints()
  .get('/settings/tracking/profiles/options', (call) =>
    reply(
      call,
      TRACKING_PROFILES.map((name, index) => ({ id: `tracking-${index + 1}`, name, is_default: index === 0 })),
    ),
  )
  .post('/trucks', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const plate = textField(body, 'registration_number').toUpperCase();
    if (records.trucks.some(({ registration_number }) => registration_number === plate)) {
      return refuseFields(call, { registration_number: 'The registration number has already been taken.' });
    }
    const refusal = trailerRefusal(records, body, body.take_trailer_from_other_truck === true);
    if (refusal) return refuseFields(call, refusal);
    const truck: Truck = { ...NEW_TRUCK, id: randomUUID(), registration_number: plate };
    Object.assign(truck, vehicleFields(records, body), truckFields(body));
    records.trucks.unshift(truck);
    const trailerId = textField(body, 'trailer_id');
    if (trailerId) hitch(records, truck, trailerId);
    return reply(call, truck, 'Created.');
  })
  .put('/trucks/change-trailer/:id', async (call) => {
    const { records } = call.var.side;
    const truck = truckOf(call);
    if (!truck) return refuse(call, 404, GONE);
    const body = await readBody(call);
    const refusal = trailerRefusal(records, body, body.take_from_other_truck === true, truck);
    if (refusal) return refuseFields(call, refusal);
    hitch(records, truck, textField(body, 'trailer_id') || null);
    return reply(call, truck, 'Changed.');
  })
  .put('/trucks/activate/:id', (call) => setActive(call, true))
  .put('/trucks/deactivate/:id', (call) => setActive(call, false))
  .put('/trucks/:id', async (call) => {
    const { records } = call.var.side;
    const truck = truckOf(call);
    if (!truck) return refuse(call, 404, GONE);
    const body = await readBody(call);
    const lastDay = textField(body, 'registration_transfer_date');
    if (truck.registration_name_id !== textField(body, 'registration_name')) {
      if (!lastDay) return refuseFields(call, { registration_transfer_date: 'Since when has it the new name?' });
      const current = records.registrationPeriods.find(({ truck_id, effective_to }) => {
        return truck_id === truck.id && effective_to === null;
      });
      if (current) Object.assign(current, { effective_to: lastDay });
    }
    Object.assign(truck, vehicleFields(records, body), truckFields(body));
    if (lastDay) records.registrationPeriods.push(periodOf(truck, dayAfter(lastDay), null));
    return reply(call, truck, 'Changed.');
  })
  .post('/trucks/registration-assignments/backfill', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const truck = records.trucks.find(({ id }) => id === body.truck_id);
    if (!truck) return refuse(call, 404, GONE);
    const { registration_name, registration_name_id } = namesOf(records, textField(body, 'previous_registration_name'));
    const lastDay = textField(body, 'transfer_date');
    const earlier = { ...periodOf(truck, '2020-01-01', lastDay), registration_name, registration_name_id };
    records.registrationPeriods.push(earlier);
    return reply(call, earlier, 'Saved.');
  })
  .post('/trailers', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const plate = textField(body, 'registration_number').toUpperCase();
    if (records.trailers.some(({ registration_number }) => registration_number === plate)) {
      return refuseFields(call, { registration_number: 'The registration number has already been taken.' });
    }
    const trailer: Trailer = { ...NEW_TRAILER, id: randomUUID(), registration_number: plate };
    Object.assign(trailer, vehicleFields(records, body), trailerFields(body));
    records.trailers.unshift(trailer);
    return reply(call, trailer, 'Created.');
  })
  .put('/trailers/release-assignment/:id', (call) => {
    const trailer = trailerOf(call);
    if (!trailer) return refuse(call, 404, TRAILER_GONE);
    unhitch(call.var.side.records, trailer.id);
    return reply(call, trailer, 'Released.');
  })
  .put('/trailers/:id', async (call) => {
    const trailer = trailerOf(call);
    if (!trailer) return refuse(call, 404, TRAILER_GONE);
    const body = await readBody(call);
    Object.assign(trailer, vehicleFields(call.var.side.records, body), trailerFields(body), {
      registration_number: textField(body, 'registration_number').toUpperCase(),
    });
    return reply(call, trailer, 'Changed.');
  })
  .delete('/trailers/:id', (call) => {
    const { trailers } = call.var.side.records;
    const trailer = trailerOf(call);
    if (!trailer) return refuse(call, 404, TRAILER_GONE);
    if (trailer.is_assigned) return refuse(call, 422, `Truck ${trailer.assigned_truck} has this trailer.`);
    trailers.splice(trailers.indexOf(trailer), 1);
    return reply(call, null, 'Deleted.');
  });

const NEW_VEHICLE = {
  brand_id: '',
  brand_name: '',
  registration_name: '',
  registration_name_id: '',
  owner_id: '',
  status: 'active',
} as const;

const NEW_TRUCK: Omit<Truck, 'id' | 'registration_number'> = {
  ...NEW_VEHICLE,
  truck_model: '',
  truck_value: null,
  truck_description: null,
  owner_display_name: '',
  owner_phone_number: null,
  driver_id: null,
  driver_name: null,
  driver_phone_number: null,
  trailer_id: null,
  trailer_registration_number: null,
  is_active: true,
  open_trip_count: 0,
  open_trip_number: null,
};

const NEW_TRAILER: Omit<Trailer, 'id' | 'registration_number'> = {
  ...NEW_VEHICLE,
  trailer_model: '',
  trailer_value: 0,
  owner_name: '',
  assigned_truck_id: null,
  assigned_truck: null,
  is_assigned: false,
};

function truckOf(call: Call): Truck | undefined {
  return call.var.side.records.trucks.find(({ id }) => id === call.req.param('id'));
}

function trailerOf(call: Call): Trailer | undefined {
  return call.var.side.records.trailers.find(({ id }) => id === call.req.param('id'));
}

function setActive(call: Call, isActive: boolean) {
  const truck = truckOf(call);
  if (!truck) return refuse(call, 404, GONE);
  Object.assign(truck, { is_active: isActive, status: isActive ? 'active' : 'inactive' });
  return reply(call, truck, 'Changed.');
}

/** What trucks and trailers have in common. */
function vehicleFields(records: Records, body: Body) {
  const brandId = textField(body, 'brand_id');
  const owner = records.owners.find(({ id }) => id === body.owner_id);
  return {
    brand_id: brandId,
    brand_name: records.pickLists.brands.find(({ id }) => id === brandId)?.brand_name ?? '',
    owner_id: owner?.id ?? '',
    owner_display_name: owner?.full_name ?? '',
    owner_name: owner?.full_name ?? '',
    owner_phone_number: owner?.phone_number ?? null,
    ...namesOf(records, textField(body, 'registration_name')),
  };
}

function namesOf({ pickLists }: Records, id: string) {
  const found = pickLists.registrationNames.find((row) => 'id' in row && row.id === id);
  const name = found && 'name' in found ? String(found.name) : '';
  return { registration_name: name, registration_name_id: id };
}

function truckFields(body: Body) {
  return { truck_value: Number(body.truck_value), truck_description: textField(body, 'truck_description') || null };
}

function trailerFields(body: Body) {
  return { trailer_value: Number(body.trailer_value), trailer_decription: textField(body, 'trailer_decription') };
}

function trailerRefusal({ trailers }: Records, body: Body, mayTake: boolean, truck?: Truck) {
  const trailer = trailers.find(({ id }) => id === textField(body, 'trailer_id'));
  const isTaken = trailer?.is_assigned && trailer.assigned_truck_id !== truck?.id && !mayTake;
  return isTaken ? { trailer_id: `This trailer is already assigned to ${trailer.assigned_truck}.` } : null;
}

function hitch(records: Records, truck: Truck, trailerId: string | null): void {
  if (truck.trailer_id) unhitch(records, truck.trailer_id);
  if (!trailerId) return;
  unhitch(records, trailerId);
  const trailer = records.trailers.find(({ id }) => id === trailerId);
  if (!trailer) return;
  const { registration_number: plate } = truck;
  Object.assign(trailer, { is_assigned: true, assigned_truck_id: truck.id, assigned_truck: plate });
  Object.assign(truck, { trailer_id: trailerId, trailer_registration_number: trailer.registration_number });
}

function unhitch({ trucks, trailers }: Records, trailerId: string): void {
  for (const truck of trucks.filter(({ trailer_id }) => trailer_id === trailerId)) {
    Object.assign(truck, { trailer_id: null, trailer_registration_number: null });
  }
  const trailer = trailers.find(({ id }) => id === trailerId);
  if (trailer) Object.assign(trailer, { is_assigned: false, assigned_truck_id: null, assigned_truck: null });
}

function periodOf(
  { id, registration_number, registration_name, registration_name_id }: Truck,
  from: string,
  to: string | null,
) {
  const names = { registration_number, registration_name, registration_name_id };
  return { id: randomUUID(), truck_id: id, ...names, effective_from: from, effective_to: to };
}

function dayAfter(day: string): string {
  return new Date(Date.parse(day) + 86_400_000).toISOString().slice(0, 10);
}
