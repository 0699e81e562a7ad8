import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Breakdown, ServiceRecord } from '../records/maintenance';

type Fields = Readonly<Record<string, unknown>>;

const GONE = 'This record no longer exists.';

/** Services, tyres and breakdowns of the fleet. */
export const maintenanceEndpoints = endpoints()
  .get('/fleet/vehicles', (call) => {
    const { trucks, trailers } = call.var.side.records;
    return reply(call, {
      trucks: trucks.map((truck) => ({
        id: truck.id,
        registration_number: truck.registration_number,
        registration_name: truck.registration_name,
        owner_name: truck.owner_display_name,
        trailer_id: truck.trailer_id,
        trailer_number: truck.trailer_registration_number,
      })),
      trailers: trailers.map(({ id, registration_number, owner_name }) => ({ id, registration_number, owner_name })),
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
    const trucks = call.var.side.records.trucks.slice(0, 12);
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
    const stock = stocks.slice(0, 20).map(({ id }, index) => {
      const name = stockItems[index]?.item_name ?? 'Spare part';
      return { id, label: name, item: name, available: 10 + index };
    });
    return reply(call, { orders: [], stock });
  })
  .get('/fleet/tyres', (call) => reply(call, call.var.side.records.maintenance.tyres))
  .post('/fleet/tyres', async (call) => {
    const body = await readBody(call);
    const [identifier, brand, size] = ['identifier', 'brand', 'size'].map((name) => textField(body, name));
    const { tyres } = call.var.side.records.maintenance;
    if (!identifier) return refuseFields(call, { identifier: 'The serial number is required.' });
    if (tyres.some((tyre) => tyre.identifier === identifier)) {
      return refuseFields(call, { identifier: 'This serial number is in use.' });
    }
    const place = { status: 'stock', position: null, truck_id: null, trailer_id: null, vehicleNumber: null } as const;
    const condition = textField(body, 'condition');
    const tyre = { id: randomUUID(), identifier, brand: brand ?? '', size: size ?? '', condition, ...place };
    tyres.unshift(tyre);
    return reply(call, tyre);
  })
  .post('/fleet/tyres/:id/events', async (call) => {
    const { maintenance, trucks, trailers } = call.var.side.records;
    const tyre = maintenance.tyres.find(({ id }) => id === call.req.param('id'));
    if (!tyre) return refuse(call, 404, GONE);
    const body = await readBody(call);
    const [type, position, truckId, trailerId] = ['type', 'position', 'truck_id', 'trailer_id'].map((name) =>
      textField(body, name),
    );
    if (type === 'remove' || type === 'retire') {
      const status = type === 'remove' ? 'stock' : 'disposed';
      Object.assign(tyre, { status, position: null, truck_id: null, trailer_id: null, vehicleNumber: null });
    } else if (type !== 'repair' && type !== 'retread') {
      const vehicle = truckId ? trucks.find(({ id }) => id === truckId) : trailers.find(({ id }) => id === trailerId);
      if (!vehicle || !position) return refuse(call, 422, 'Choose a vehicle and a position.');
      Object.assign(tyre, {
        status: 'fitted',
        position,
        truck_id: truckId || null,
        trailer_id: trailerId || null,
        vehicleNumber: vehicle.registration_number,
      });
    }
    return reply(call, tyre);
  })
  .get('/fleet/services', (call) => {
    const { truck_id, trailer_id, service_type } = call.req.query();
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
    const body = await readBody(call);
    const decisions = linesOf(body).map((line) => ({
      label: line.source === 'purchase' ? 'New cost' : 'Linked',
      item: line.item,
      amount: Number(line.quantity) * Number(line.unit_price),
      sourceReference: textField(line, 'source_ref') || '—',
    }));
    return reply(call, { blocked: false, blockReasons: [], newCost: costOf(body), linkedOnly: 0, decisions });
  })
  .post('/fleet/services', async (call) => {
    const record = { id: randomUUID(), rejectReason: null, expenseId: null, status: 'draft' } as const;
    const saved = { ...record, body: await readBody(call) };
    call.var.side.records.maintenance.services.unshift(saved);
    return reply(call, { id: saved.id });
  })
  .get('/fleet/services/:id', (call) => {
    const service = findService(call);
    return service ? reply(call, describe(call, service)) : refuse(call, 404, GONE);
  })
  .put('/fleet/services/:id', async (call) => {
    const service = findService(call);
    if (!service) return refuse(call, 404, GONE);
    if (service.status !== 'draft' && service.status !== 'rejected') {
      return refuse(call, 422, 'Only a draft or a rejected service can be changed.');
    }
    service.body = { ...service.body, ...(await readBody(call)) };
    service.status = 'draft';
    return reply(call, { id: service.id });
  })
  .post('/fleet/services/:id/:step', async (call) => {
    const service = findService(call);
    if (!service) return refuse(call, 404, GONE);
    const step = call.req.param('step');
    const before = { submit: ['draft'], approve: ['submitted'], reject: ['submitted'], post: ['approved', 'posted'] }[
      step
    ];
    if (!before?.includes(service.status)) return refuse(call, 422, `This service is ${service.status}.`);
    if (step === 'submit') service.status = 'submitted';
    if (step === 'approve') service.status = 'approved';
    if (step === 'reject') {
      service.status = 'rejected';
      service.rejectReason = textField(await readBody(call), 'reason');
    }
    if (step !== 'post') return reply(call, null);
    const duplicate = service.status === 'posted';
    service.status = 'posted';
    service.expenseId ??= randomUUID();
    return reply(call, { duplicate, expenseIds: duplicate ? [] : [service.expenseId] });
  })
  .get('/fleet/faults', (call) => {
    const { status, truck_id } = call.req.query();
    const rows = call.var.side.records.maintenance.breakdowns.filter(
      (row) => (row.status === 'resolved') === (status === 'resolved') && (!truck_id || row.truck_id === truck_id),
    );
    return reply(call, rows.map(withWords));
  })
  .post('/fleet/faults', async (call) => {
    const { maintenance, trucks, trailers } = call.var.side.records;
    const body = await readBody(call);
    const vehicle = [...trucks, ...trailers].find(({ id }) => [body.truck_id, body.trailer_id].includes(id));
    maintenance.breakdowns.unshift({
      id: randomUUID(),
      truck_id: textField(body, 'truck_id') || null,
      truckPlate: vehicle?.registration_number ?? '',
      status: 'open',
      driverName: null,
      tripNumber: null,
      categoryLabel: 'Reported by the office',
      description: textField(body, 'description'),
      location: null,
      ageHours: 0,
      assigneeName: null,
      messages: [],
    });
    return reply(call, null);
  })
  .get('/fleet/faults/:id/export.pdf', (call) =>
    call.body('%PDF-1.4\n%%EOF', 200, { 'Content-Type': 'application/pdf' }),
  )
  .post('/fleet/faults/:id/:action', async (call) => {
    const { maintenance, accounts } = call.var.side.records;
    const fault = maintenance.breakdowns.find(({ id }) => id === call.req.param('id'));
    if (!fault) return refuse(call, 404, GONE);
    const body = await readBody(call);
    switch (call.req.param('action')) {
      case 'assign': {
        const assignee = accounts.find(({ id }) => id === textField(body, 'assignee_user_id'));
        if (!assignee) return refuseFields(call, { assignee_user_id: 'This user does not exist.' });
        fault.assigneeName = `${assignee.first_name} ${assignee.last_name}`;
        fault.status = 'assigned';
        break;
      }
      case 'ack':
        fault.status = 'acknowledged';
        break;
      case 'complete-work':
        fault.status = 'awaiting_driver';
        break;
      case 'supervisor-close':
        if (!textField(body, 'reason')) return refuseFields(call, { reason: 'The reason is required.' });
        fault.status = 'resolved';
        break;
      default:
        fault.messages.push({ body: textField(body, 'note') });
    }
    return reply(call, null);
  })
  .get('/trips/location-shares', (call) => reply(call, call.var.side.records.maintenance.shares));

function findService(call: Call): ServiceRecord | undefined {
  return call.var.side.records.maintenance.services.find(({ id }) => id === call.req.param('id'));
}

function linesOf({ lines }: Fields): readonly Fields[] {
  return Array.isArray(lines) ? lines.map((line: unknown) => Object(line)) : [];
}

function costOf(body: Fields): number {
  const items = linesOf(body).reduce((sum, { quantity, unit_price }) => sum + Number(quantity) * Number(unit_price), 0);
  return items + Number(body.labour_amount) + Number(body.other_amount);
}

/** A stored service in the words in which it is read. */
function describe(call: Call, { id, status, rejectReason, body }: ServiceRecord) {
  const { trucks, trailers } = call.var.side.records;
  const text = (name: string) => textField(body, name);
  const labour = Number(text('labour_amount'));
  const other = Number(text('other_amount'));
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

const STATUS_WORDS: Readonly<Record<Breakdown['status'], readonly [sw: string, next: string]>> = {
  open: ['Mpya', 'Assign somebody'],
  assigned: ['Amepewa fundi', 'Acknowledge the report'],
  acknowledged: ['Imepokelewa', 'Repair the truck'],
  awaiting_driver: ['Inasubiri dereva', 'The driver confirms the repair'],
  resolved: ['Imetatuliwa', 'Nothing'],
};

function withWords(fault: Breakdown) {
  const [sw, nextAction] = STATUS_WORDS[fault.status];
  return { ...fault, statusLabel: { sw }, nextAction, doNotDrive: false };
}
