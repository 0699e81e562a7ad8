/*
 * Keeps breakdown reports on vehicles and moves them from open to resolved. Handlers find a report
 * through faultAt, which searches only the rows that faultsFor allows this account to see, and
 * then change that record in place. The office assigns, acknowledges and completes the work.
 * Completed work waits for the driver's confirmation, which either resolves the report or sends it
 * back to assigned. Replies that show a report pass it through withWords, which adds the status
 * text and the next step without storing them.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, Refusal, readBody, refuse, reply, textField } from '../call';
import { flag, oneOf, optional, orElse, quantity, readFields, recordAt, recordIn, text, wrongField } from '../fields';
import { pdfOf } from '../madeFiles';
import type { Breakdown, BreakdownMessage } from '../records/maintenance';
import { rowsOfVisibleTrucks } from '../rights';

/**
 * Has no entry for "other", although the category field accepts it. The lookup in the create
 * handler then falls back to "Other".
 */
const CATEGORIES = {
  engine: 'Engine',
  tyre: 'Tyre',
  brakes: 'Brakes',
  electrical: 'Electrical',
  body: 'Body',
} as const;

export const breakdownEndpoints = endpoints()
  .get('/fleet/faults', (call) => {
    const { status, truck_id } = call.req.query();
    // The status filter knows two groups, resolved and not resolved. Asking for "assigned"
    // therefore also gives open, acknowledged and awaiting_driver reports. An empty or missing
    // filter lets all rows through.
    const rows = faultsFor(call).filter(
      (row) =>
        (!status || (row.status === 'resolved') === (status === 'resolved')) &&
        (!truck_id || row.truck_id === truck_id),
    );
    return reply(call, rows.map(withWords));
  })
  .post('/fleet/faults', async (call) => {
    const { account, side } = call.var;
    const { maintenance, trucks, trailers, routes } = side.records;
    const sent = await readFields(call, {
      truck_id: optional(recordIn(trucks)),
      trailer_id: optional(recordIn(trailers)),
      description: text,
      category: orElse(oneOf('engine', 'tyre', 'brakes', 'electrical', 'body', 'other'), 'other'),
      safety_condition: optional(oneOf('stopped', 'moving_with_problem', 'assistance_needed')),
      landmark: orElse(text, ''),
      voice_note_name: optional(text),
      latitude: optional(text),
      longitude: optional(text),
      trip_id: optional(text),
    });
    // The truck comes first when both are sent, so its plate is the one stored.
    const vehicle = sent.truck_id ?? sent.trailer_id;
    if (!vehicle) throw wrongField('truck_id', 'Choose a vehicle.');
    const isDriver = isDriverOnly(call);
    // A driver who sends only a trailer is refused here too, because a missing truck has no
    // driver_id to equal the account's id.
    if (isDriver && sent.truck_id?.driver_id !== account.id) throw wrongField('truck_id', 'This is not your truck.');
    const trip = routes.find(({ trip_id }) => trip_id === sent.trip_id);
    // Joins the coordinates that were sent: -6.8 and 39.2 become "-6.8,39.2". Without coordinates
    // this is empty text, and then the location depends on the landmark alone.
    const place = [sent.latitude, sent.longitude].filter(Boolean).join(',');
    // The reference is counted before the report is added, so an empty list gives BRK-101 and a
    // list of four gives BRK-105. The driver's name and the chosen category are shown only on a
    // driver's own report; the office's reports get a fixed label instead.
    const fault: Breakdown = {
      id: randomUUID(),
      reference: `BRK-${101 + maintenance.breakdowns.length}`,
      truck_id: sent.truck_id?.id ?? null,
      truckPlate: vehicle.registration_number ?? '',
      status: 'open',
      driverName: isDriver ? nameOf(call) : null,
      tripNumber: trip ? String(trip.trip_number) : null,
      categoryLabel: isDriver
        ? (Object.entries(CATEGORIES).find(([id]) => id === sent.category)?.[1] ?? 'Other')
        : 'Reported by the office',
      description: sent.description,
      location:
        place || sent.landmark
          ? { headline: sent.landmark || 'Pin on the map', mapUrl: place && `https://maps.example/?q=${place}` }
          : null,
      createdAt: new Date().toISOString(),
      ageHours: 0,
      assigneeName: null,
      doNotDrive: false,
      resolution: null,
      voiceNoteName: sent.voice_note_name,
      photos: [],
      messages: [],
    };
    // Adding at the front keeps the newest report first in the stored list.
    maintenance.breakdowns.unshift(fault);
    return reply(call, withWords(fault));
  })
  .get('/fleet/faults/:id/export.pdf', (call) => {
    const { reference, truckPlate, categoryLabel, description } = faultAt(call);
    const paper = pdfOf([[reference], [truckPlate], [categoryLabel], [description]]);
    return call.body(paper, 200, { 'Content-Type': 'application/pdf' });
  })
  .get('/fleet/faults/:id', (call) => {
    const fault = faultAt(call);
    return reply(call, { ...withWords(fault), helpingName: fault.assigneeName });
  })
  .post('/fleet/faults/:id/photos', async (call) => {
    const { filename, file_base64 } = await readFields(call, {
      filename: text,
      mime: oneOf('image/jpeg'),
      file_base64: text,
    });
    // The picture itself isn't kept, only its name and its size after decoding. Four base64
    // characters without padding count as 3 bytes.
    faultAt(call).photos.push({ name: filename, byteSize: Buffer.from(file_base64, 'base64').length });
    return reply(call, null);
  })
  .post('/fleet/faults/:id/messages', async (call) => {
    const fault = faultAt(call);
    const { kind, duration_s, size_bytes } = await readFields(call, {
      kind: oneOf('text', 'photo', 'video', 'do_not_drive'),
      duration_s: optional(quantity),
      size_bytes: optional(quantity),
    });
    // This kind is an instruction as well as a message. The role is checked before the flag is
    // set, so a refused driver leaves the report unchanged.
    if (kind === 'do_not_drive') {
      if (isDriverOnly(call)) throw new Refusal(403, 'Only the office can give instructions.');
      fault.doNotDrive = true;
    }
    fault.messages.push(message(call, kind, textField(await readBody(call), 'body'), duration_s, size_bytes));
    return reply(call, null);
  })
  .post('/fleet/faults/:id/driver-confirm', async (call) => {
    const fault = faultAt(call);
    // Only complete-work leads to this status, so a confirmation is accepted once for each
    // completed repair. After either answer the status is different, and a second confirmation
    // gets the 422.
    if (fault.status !== 'awaiting_driver')
      return refuse(call, 422, "This report isn't waiting for the driver's confirmation.");
    const { resolved, reason } = await readFields(call, { resolved: flag, reason: orElse(text, '') });
    // A reason is needed only for a "no", because it becomes the message that tells the office
    // what is still wrong.
    if (!resolved && !reason) throw wrongField('reason', "Enter why the problem isn't solved.");
    fault.status = resolved ? 'resolved' : 'assigned';
    // The driver's "yes" also lifts the instruction not to drive. After a "no" that instruction
    // stays as it was.
    if (resolved) fault.doNotDrive = false;
    else fault.messages.push(message(call, 'text', reason));
    return reply(call, withWords(fault));
  })
  .post('/fleet/faults/:id/:action', async (call) => {
    // Refuses drivers before the report is looked up. The path pattern also fits photos, messages
    // and driver-confirm, which have their own handlers above with different rules for drivers.
    if (isDriverOnly(call)) throw new Refusal(403, 'Your role does not have the right to do this.');
    const fault = faultAt(call);
    switch (call.req.param('action')) {
      case 'assign': {
        const { assignee_user_id: assignee } = await readFields(call, {
          assignee_user_id: recordIn(call.var.side.records.accounts),
        });
        fault.assigneeName = `${assignee.first_name} ${assignee.last_name}`;
        fault.status = 'assigned';
        break;
      }
      case 'ack':
        fault.status = 'acknowledged';
        break;
      case 'complete-work':
        // The details are read before anything is assigned, so a refused field leaves both the
        // resolution and the status unchanged.
        fault.resolution = (await readFields(call, { repair_details: text })).repair_details;
        fault.status = 'awaiting_driver';
        break;
      case 'supervisor-close':
        fault.resolution = (await readFields(call, { reason: text })).reason;
        fault.status = 'resolved';
        break;
      default:
        // An action with no case above is kept as a text message and needs a note. The status
        // doesn't change.
        fault.messages.push(message(call, 'text', (await readFields(call, { note: text })).note));
    }
    return reply(call, null);
  });

/**
 * One other role is enough to count as the office. An account without roles counts as a driver,
 * because every is true for an empty list.
 */
function isDriverOnly({ var: { account } }: Call): boolean {
  return account.role_names.every((role) => role === 'Driver');
}

function nameOf({ var: { account } }: Call): string {
  return `${account.first_name} ${account.last_name}`;
}

function faultsFor(call: Call): readonly Breakdown[] {
  return rowsOfVisibleTrucks(call, call.var.side.records.maintenance.breakdowns);
}

function faultAt(call: Call): Breakdown {
  return recordAt(call, faultsFor(call), 'breakdown');
}

/**
 * Builds the message without storing it; the caller adds it to the report. The sender is the
 * current account, shown with the first of its roles, or empty text if it has none. Duration and
 * size are null unless the caller gives them.
 */
function message(
  call: Call,
  kind: string,
  body: string,
  durationS: number | null = null,
  sizeBytes: number | null = null,
): BreakdownMessage {
  const senderRole = call.var.account.role_names[0] ?? '';
  const createdAt = new Date().toISOString();
  return { id: randomUUID(), kind, body, senderName: nameOf(call), senderRole, createdAt, durationS, sizeBytes };
}

/**
 * The type asks for an entry for each status, so a new status doesn't compile until its words are
 * added here.
 */
const STATUS_WORDS: Readonly<Record<Breakdown['status'], readonly [sw: string, next: string]>> = {
  open: ['Mpya', 'Assign somebody'],
  assigned: ['Amepewa fundi', 'Acknowledge the report'],
  acknowledged: ['Imepokelewa', 'Repair the truck'],
  awaiting_driver: ['Inasubiri dereva', 'The driver confirms the repair'],
  resolved: ['Imetatuliwa', 'Nothing'],
};

/**
 * Returns a copy, so the added words don't get into the stored report and follow its current
 * status in each reply.
 */
function withWords(fault: Breakdown) {
  const [sw, nextAction] = STATUS_WORDS[fault.status];
  return { ...fault, statusLabel: { sw }, nextAction, call: { number: '+255700100200', label: 'Workshop / Karakana' } };
}
