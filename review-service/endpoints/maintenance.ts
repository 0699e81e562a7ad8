/*
 * Handles the upkeep of trucks and trailers: lists of vehicles, tyres and their moves, and service
 * records with their costs. A service is kept as the body that was sent, and the helpers at the
 * end work out its lines, costs and reply from that body each time. It goes from draft to
 * submitted to approved to posted, or is rejected and edited back into a draft. Only posting
 * touches the books, and it creates at most one expense, for the new costs alone.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, reply, textField } from '../call';
import {
  day,
  idIn,
  listOf,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import type { Expense } from '../records/expenses';
import type { ServiceRecord } from '../records/maintenance';
import { trailersFor, trucksFor } from '../rights';
import { bookCost } from './costBooking';

/**
 * A request body whose values have unknown types. Code that reads it has to convert them, with
 * Number or textField.
 */
type Fields = Readonly<Record<string, unknown>>;

export const maintenanceEndpoints = endpoints()
  .get('/fleet/vehicles', (call) => {
    return reply(call, {
      trucks: trucksFor(call).map((truck) => ({
        id: truck.id,
        registration_number: truck.registration_number,
        registration_name: truck.registration_name,
        owner_name: truck.owner_display_name,
        trailer_id: truck.trailer_id,
        trailer_number: truck.trailer_registration_number,
      })),
      trailers: trailersFor(call).map(({ id, registration_number, owner_name }) => ({
        id,
        registration_number,
        owner_name,
      })),
    });
  })
  .get('/fleet/vehicles/:id/open-routes', (call) => {
    const { routes } = call.var.side.records;
    return reply(
      call,
      routes.filter(({ truck_id, status }) => truck_id === call.req.param('id') && status === 'open'),
    );
  })
  .get('/fleet/service-due', (call) => {
    const trucks = trucksFor(call).slice(0, 12);
    // The due values are made from the position in the list. The first truck gets 250,000 km and
    // overdue, the second 251,000 and reading_required, and every third one is overdue again.
    const rows = trucks.map((truck, index) => ({
      id: `due-${truck.id}`,
      name: 'Engine oil',
      lastServiceOn: null,
      due: { dueKm: 250_000 + index * 1000, status: index % 3 === 0 ? 'overdue' : 'reading_required', reason: '' },
      vehicle: { truckId: truck.id },
    }));
    return reply(call, rows);
  })
  .get('/fleet/reminders/status', (call) => reply(call, { state: 'Ready', reason: 'runs each morning' }))
  .get('/fleet/workshops', (call) => reply(call, []))
  .get('/fleet/service-sources', (call) => {
    const { stocks, stockItems } = call.var.side.records;
    // Stock and item names are paired by position, not by id. A stock row without a partner is
    // called Spare part.
    const stock = stocks.slice(0, 20).map(({ id }, index) => {
      const name = stockItems[index]?.item_name ?? 'Spare part';
      return { id, label: name, item: name, available: 10 + index };
    });
    return reply(call, { orders: [], stock });
  })
  .get('/fleet/tyres', (call) => reply(call, call.var.side.records.maintenance.tyres))
  .post('/fleet/tyres', async (call) => {
    const { tyres } = call.var.side.records.maintenance;
    // The cost is read so that a bad value is noticed, but it isn't kept on the tyre.
    const { purchase_cost: _cost, ...sent } = await readFields(call, {
      identifier: text,
      brand: orElse(text, ''),
      size: orElse(text, ''),
      condition: orElse(text, ''),
      purchase_cost: optional(quantity),
    });
    if (tyres.some(({ identifier }) => identifier === sent.identifier)) {
      throw wrongField('identifier', 'This serial number is in use.');
    }
    // A new tyre is in stock and on no vehicle, so all its place fields start as null.
    const place = { status: 'stock', position: null, truck_id: null, trailer_id: null, vehicleNumber: null } as const;
    const tyre = { id: randomUUID(), ...sent, ...place };
    tyres.unshift(tyre);
    return reply(call, tyre);
  })
  .post('/fleet/tyres/:id/events', async (call) => {
    const { maintenance, trucks, trailers } = call.var.side.records;
    const tyre = recordAt(call, maintenance.tyres, 'tyre');
    // The truck and trailer arrive as whole records, which is why their ids are taken out again
    // below.
    const { type, position, ...vehicle } = await readFields(call, {
      type: text,
      position: optional(text),
      truck_id: optional(recordIn(trucks)),
      trailer_id: optional(recordIn(trailers)),
      odometer_km: optional(quantity),
    });
    // Both events take the tyre off its vehicle. They differ only in the status: a removed tyre
    // can be found in stock, a retired one is disposed.
    if (type === 'remove' || type === 'retire') {
      const status = type === 'remove' ? 'stock' : 'disposed';
      Object.assign(tyre, { status, position: null, truck_id: null, trailer_id: null, vehicleNumber: null });
    } else if (type !== 'repair' && type !== 'retread') {
      // Every type other than the four named here counts as fitting the tyre. Repair and retread
      // change nothing and return the tyre as it is. If both a truck and a trailer are sent, the
      // truck gives the vehicle number.
      const carrier = vehicle.truck_id ?? vehicle.trailer_id;
      if (!carrier || !position) return refuse(call, 422, 'Choose a vehicle and a position.');
      // All place fields are set together, so a tyre that moves straight from a truck to a trailer
      // keeps nothing of the truck.
      Object.assign(tyre, {
        status: 'fitted',
        position,
        truck_id: vehicle.truck_id?.id ?? null,
        trailer_id: vehicle.trailer_id?.id ?? null,
        vehicleNumber: carrier.registration_number,
      });
    }
    return reply(call, tyre);
  })
  .get('/fleet/services', (call) => {
    const { truck_id, trailer_id, service_type } = call.req.query();
    // Filters are compared with the body as it was sent. One that is missing or empty is ignored.
    const rows = call.var.side.records.maintenance.services.filter(
      ({ body }) =>
        (!truck_id || body.truck_id === truck_id) &&
        (!trailer_id || body.trailer_id === trailer_id) &&
        (!service_type || body.service_type === service_type),
    );
    return reply(
      call,
      rows.map((row) => describe(call, row)),
    );
  })
  .post('/fleet/services/preview-costing', async (call) => {
    // The same checks as for saving apply, but nothing is stored.
    const body = await readService(call);
    const decisions = linesOf(body).map((line) => ({
      label: isBought(line) ? 'New cost' : 'Linked',
      item: line.item,
      amount: Number(line.quantity) * Number(line.unit_price),
      sourceReference: textField(line, 'source_ref') || '—',
    }));
    const newCost = newCostOf(body);
    // Take a purchase of 2 at 50,000, a store part at 30,000 and labour of 20,000, with no other
    // amount. The total is 150,000, the new cost 120,000, and the linked part 30,000.
    const linkedOnly = costOf(body) - newCost;
    return reply(call, { blocked: false, blockReasons: [], newCost, linkedOnly, decisions });
  })
  .post('/fleet/services', async (call) => {
    const draft = { id: randomUUID(), rejectReason: null, status: 'draft' } as const;
    // The body is checked before the list is changed, so a refused service leaves no draft behind.
    const saved = { ...draft, body: await readService(call) };
    call.var.side.records.maintenance.services.unshift(saved);
    return reply(call, { id: saved.id });
  })
  .get('/fleet/services/:id', (call) => reply(call, describe(call, serviceAt(call))))
  .put('/fleet/services/:id', async (call) => {
    const service = serviceAt(call);
    if (service.status !== 'draft' && service.status !== 'rejected') {
      return refuse(call, 422, 'Only a draft or a rejected service can be changed.');
    }
    // Fields missing from the new body keep their old values. Lines are replaced as a whole when
    // sent, not merged one by one.
    service.body = { ...service.body, ...(await readService(call)) };
    // A rejected service becomes a draft again and has to be submitted once more.
    service.status = 'draft';
    return reply(call, { id: service.id });
  })
  .post('/fleet/services/:id/:step{submit|approve|reject|post}', async (call) => {
    const service = serviceAt(call);
    const step = call.req.param('step');
    // The states from which each step may start. Posting also accepts a posted service, so that a
    // repeated request gets the duplicate answer below and not an error.
    const before = { submit: ['draft'], approve: ['submitted'], reject: ['submitted'], post: ['approved', 'posted'] }[
      step
    ];
    if (!before?.includes(service.status)) return refuse(call, 422, `This service is ${service.status}.`);
    if (step === 'submit') service.status = 'submitted';
    if (step === 'approve') service.status = 'approved';
    if (step === 'reject') {
      // The reason is read before the status changes, so a rejection without one leaves the
      // service submitted.
      const { reason } = await readFields(call, { reason: text });
      Object.assign(service, { status: 'rejected', rejectReason: reason });
    }
    if (step !== 'post') return reply(call, null);
    // Returning here is what keeps a second post from booking the expense twice.
    if (service.status === 'posted') return reply(call, { duplicate: true, expenseIds: [] });
    service.status = 'posted';
    // If there is no new cost, for example only store parts and no labour, the service is posted
    // without an expense.
    const expenseIds = newCostOf(service.body) > 0 ? [bookService(call, service.body).id] : [];
    return reply(call, { duplicate: false, expenseIds });
  });

function serviceAt(call: Call): ServiceRecord {
  return recordAt(call, call.var.side.records.maintenance.services, 'service');
}

/** Checks the required fields and returns the service as it was sent. */
async function readService(call: Call): Promise<Fields> {
  const { trucks, trailers, suppliers, routes } = call.var.side.records;
  const line = record({
    item: text,
    quantity: orElse(quantity, 0),
    unit_price: quantity,
    supplier_id: optional(idIn(suppliers)),
  });
  // Only the two vehicle ids are used afterwards. The other fields are listed so that they are
  // checked.
  const { truck_id, trailer_id } = await readFields(call, {
    truck_id: optional(idIn(trucks)),
    trailer_id: optional(idIn(trailers)),
    service_type: text,
    service_on: day,
    labour_amount: quantity,
    other_amount: quantity,
    charge_to: oneOf('indirect', 'trip'),
    route_id: optional(idIn(routes)),
    lines: optional(listOf(line)),
  });
  if (!truck_id && !trailer_id) throw wrongField('truck_id', 'Choose a vehicle.');
  // The raw body is returned and not the checked fields, because it also holds values that aren't
  // listed above, such as source, notes and workshop_name, which other functions here read.
  return readBody(call);
}

function linesOf({ lines }: Fields): readonly Fields[] {
  // Object makes even null or a plain value into an object, so callers can take fields from each
  // line without an error.
  return Array.isArray(lines) ? lines.map((line: unknown) => Object(line)) : [];
}

function costOf(body: Fields): number {
  // Values may have been sent as text, so Number is applied first: '2' times '500' is 1,000.
  const items = linesOf(body).reduce((sum, { quantity, unit_price }) => sum + Number(quantity) * Number(unit_price), 0);
  return items + Number(body.labour_amount) + Number(body.other_amount);
}

/** Only new purchases are a new cost. Ordered parts and those from the store are already in the books. */
function isBought({ source }: Fields): boolean {
  return source === 'purchase';
}

function newCostOf(body: Fields): number {
  // Only the lines are filtered, so labour and the other amount count as new in full.
  return costOf({ ...body, lines: linesOf(body).filter(isBought) });
}

/** Books one expense for everything new. The supplier is set only if a single one sold it all. */
function bookService(call: Call, body: Fields): Expense {
  const { trucks, routes, suppliers } = call.var.side.records;
  const cost = newCostOf(body);
  const bought = linesOf(body).filter(isBought);
  // The service's own supplier is counted along with those of the bought lines, and empty ids are
  // dropped. If all name the same supplier, it is set on the expense. With two different ones it
  // stays undefined.
  const sellers = new Set([...bought, body].map((part) => textField(part, 'supplier_id')).filter(Boolean));
  const supplier = sellers.size === 1 ? suppliers.find(({ id }) => sellers.has(id)) : undefined;
  const truck = trucks.find(({ id }) => id === body.truck_id);
  const route = routes.find(({ id }) => id === body.route_id);
  // The whole new cost is booked as a single item, and the description lists only the bought
  // parts. The name comes from other_name for the type other, from service_name for the rest, and
  // is Service if that is empty.
  const facts = {
    expense_name: textField(body, body.service_type === 'other' ? 'other_name' : 'service_name') || 'Service',
    expense_type_name: 'Repair',
    expense_date: textField(body, 'service_on'),
    item_number: 1,
    item_price: cost,
    total_amount: cost,
    description: bought.map(({ item }) => item).join(', '),
  };
  return bookCost(call, facts, { supplier, route, truck });
}

function describe(call: Call, { id, status, rejectReason, body }: ServiceRecord) {
  const { trucks, trailers } = call.var.side.records;
  // Inside this function text reads a field of the body and hides the imported field reader of the
  // same name.
  const text = (name: string) => textField(body, name);
  const labour = Number(text('labour_amount'));
  const other = Number(text('other_amount'));
  // Registration numbers are looked up at the time of reading, and a vehicle that isn't found
  // gives null. Parts are what is left of the total after labour and other, so the three always
  // add up to grand.
  return {
    id,
    status,
    rejectReason,
    truckNumber: trucks.find((truck) => truck.id === body.truck_id)?.registration_number ?? null,
    trailerNumber: trailers.find((trailer) => trailer.id === body.trailer_id)?.registration_number ?? null,
    serviceType: text('service_type'),
    otherName: text('other_name'),
    serviceOn: text('service_on'),
    odometerKm: body.odometer_km,
    intervalKm: body.interval_km,
    intervalDays: body.interval_days,
    supplierId: body.supplier_id,
    workshopName: text('workshop_name'),
    technician: text('technician'),
    notes: text('notes'),
    parts: costOf(body) - labour - other,
    labour,
    other,
    grand: costOf(body),
    chargeTo: text('charge_to'),
    routeId: body.route_id,
    lines: linesOf(body).map((line) => ({
      serviceType: line.service_type,
      item: line.item,
      specification: line.specification,
      quantity: line.quantity,
      unit: line.unit,
      unitPrice: line.unit_price,
      stockIssued: line.stock_issued,
      source: line.source,
      supplierId: line.supplier_id,
      sourceRef: line.source_ref,
    })),
  };
}
