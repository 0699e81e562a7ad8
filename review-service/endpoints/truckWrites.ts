import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { day, flag, optional, orElse, quantity, readFields, recordAt, recordIn, text, wrongField } from '../fields';
import type { Records } from '../records/records';
import type { Trailer } from '../records/trailers';
import type { Truck } from '../records/trucks';

export const truckWriteEndpoints = endpoints()
  .post('/trucks', async (call) => {
    const { records } = call.var.side;
    const vehicle = await readVehicle(call, records.trucks);
    const sent = await readFields(call, {
      ...truckFields,
      trailer_id: optional(recordIn(records.trailers)),
      take_trailer_from_other_truck: flag,
    });
    const { trailer_id: trailer, take_trailer_from_other_truck: mayTake, ...facts } = sent;
    if (trailer) requireFree(trailer, mayTake);
    const truck: Truck = { ...NEW_TRUCK, id: randomUUID(), ...vehicle, ...facts };
    records.trucks.unshift(truck);
    if (trailer) hitch(records, truck, trailer);
    return reply(call, truck, 'Created.');
  })
  .put('/trucks/change-trailer/:id', async (call) => {
    const { records } = call.var.side;
    const truck = truckAt(call);
    const { trailer_id: trailer, take_from_other_truck: mayTake } = await readFields(call, {
      trailer_id: optional(recordIn(records.trailers)),
      take_from_other_truck: flag,
    });
    if (trailer) requireFree(trailer, mayTake, truck);
    hitch(records, truck, trailer);
    return reply(call, truck, 'Changed.');
  })
  .put('/trucks/activate/:id', (call) => setActive(call, true))
  .put('/trucks/deactivate/:id', (call) => setActive(call, false))
  .put('/trucks/:id', async (call) => {
    const { records } = call.var.side;
    const truck = truckAt(call);
    const vehicle = await readVehicle(call, records.trucks);
    const { registration_transfer_date: lastDay, ...facts } = await readFields(call, {
      ...truckFields,
      registration_transfer_date: optional(day),
    });
    if (truck.registration_name_id !== vehicle.registration_name_id) {
      if (!lastDay) throw wrongField('registration_transfer_date', 'Enter the date of the change of name.');
      const current = records.registrationPeriods.find(({ truck_id, effective_to }) => {
        return truck_id === truck.id && effective_to === null;
      });
      if (current) Object.assign(current, { effective_to: lastDay });
    }
    Object.assign(truck, vehicle, facts);
    if (lastDay) records.registrationPeriods.push(periodOf(truck, dayAfter(lastDay), null));
    return reply(call, truck, 'Changed.');
  })
  .post('/trucks/registration-assignments/backfill', async (call) => {
    const { records } = call.var.side;
    const sent = await readFields(call, {
      truck_id: recordIn(records.trucks),
      previous_registration_name: recordIn(records.pickLists.registrationNames),
      transfer_date: day,
    });
    const { id: registration_name_id, name: registration_name } = sent.previous_registration_name;
    const period = periodOf(sent.truck_id, '2020-01-01', sent.transfer_date);
    const earlier = { ...period, registration_name, registration_name_id };
    records.registrationPeriods.push(earlier);
    return reply(call, earlier, 'Saved.');
  })
  .post('/trailers', async (call) => {
    const { trailers } = call.var.side.records;
    const vehicle = await readVehicle(call, trailers);
    const facts = await readFields(call, trailerFields);
    const trailer: Trailer = { ...NEW_TRAILER, id: randomUUID(), ...vehicle, ...facts };
    trailers.unshift(trailer);
    return reply(call, trailer, 'Created.');
  })
  .put('/trailers/release-assignment/:id', (call) => {
    const trailer = trailerAt(call);
    unhitch(call.var.side.records, trailer);
    return reply(call, trailer, 'Released.');
  })
  .put('/trailers/:id', async (call) => {
    const trailer = trailerAt(call);
    const vehicle = await readVehicle(call, call.var.side.records.trailers);
    Object.assign(trailer, vehicle, await readFields(call, trailerFields));
    return reply(call, trailer, 'Changed.');
  })
  .delete('/trailers/:id', (call) => {
    const { trailers } = call.var.side.records;
    const trailer = trailerAt(call);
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

const truckFields = { truck_value: orElse(quantity, 0), truck_description: optional(text) };
const trailerFields = { trailer_value: orElse(quantity, 0), trailer_decription: orElse(text, '') };

function truckAt(call: Call): Truck {
  return recordAt(call, call.var.side.records.trucks, 'truck');
}

function trailerAt(call: Call): Trailer {
  return recordAt(call, call.var.side.records.trailers, 'trailer');
}

function setActive(call: Call, isActive: boolean) {
  const truck = truckAt(call);
  Object.assign(truck, { is_active: isActive, status: isActive ? 'active' : 'inactive' });
  return reply(call, truck, 'Changed.');
}

/** Reads the fields that trucks and trailers share. A plate that is already taken is refused. */
async function readVehicle(call: Call, vehicles: readonly (Truck | Trailer)[]) {
  const { owners, pickLists } = call.var.side.records;
  const sent = await readFields(call, {
    registration_number: text,
    brand_id: recordIn(pickLists.brands),
    owner_id: recordIn(owners),
    registration_name: recordIn(pickLists.registrationNames),
  });
  const { brand_id: brand, owner_id: owner, registration_name: name } = sent;
  const plate = sent.registration_number.toUpperCase();
  const id = call.req.param('id');
  if (vehicles.some((other) => other.registration_number === plate && other.id !== id)) {
    throw wrongField('registration_number', 'The registration number has already been taken.');
  }
  return {
    registration_number: plate,
    brand_id: brand.id,
    brand_name: brand.brand_name,
    owner_id: owner.id,
    owner_display_name: owner.full_name,
    owner_name: owner.full_name,
    owner_phone_number: owner.phone_number,
    registration_name: name.name,
    registration_name_id: name.id,
  };
}

function requireFree(trailer: Trailer, mayTake: boolean, truck?: Truck): void {
  if (!trailer.is_assigned || trailer.assigned_truck_id === truck?.id || mayTake) return;
  throw wrongField('trailer_id', `This trailer is already assigned to ${trailer.assigned_truck}.`);
}

function hitch(records: Records, truck: Truck, trailer: Trailer | null): void {
  const before = records.trailers.find(({ id }) => id === truck.trailer_id);
  if (before) unhitch(records, before);
  if (!trailer) return;
  unhitch(records, trailer);
  const { registration_number: plate } = truck;
  Object.assign(trailer, { is_assigned: true, assigned_truck_id: truck.id, assigned_truck: plate });
  Object.assign(truck, { trailer_id: trailer.id, trailer_registration_number: trailer.registration_number });
}

function unhitch({ trucks }: Records, trailer: Trailer): void {
  for (const truck of trucks.filter(({ trailer_id }) => trailer_id === trailer.id)) {
    Object.assign(truck, { trailer_id: null, trailer_registration_number: null });
  }
  Object.assign(trailer, { is_assigned: false, assigned_truck_id: null, assigned_truck: null });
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
