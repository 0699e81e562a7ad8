/*
 * Moves each truck's card through its lanes: a customer's cargo is allocated, then loading is
 * either confirmed or cancelled. The handlers edit the cards in the shared allocations map in
 * place, and describe turns a card into the reply. Allocation must come first, because change only
 * accepts a card that waits for loading. A card also holds at most one PDF, which can be stored
 * and fetched in any lane.
 */
import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { file, idIn, optional, readFields, recordIn, text } from '../fields';
import type { TruckAllocation } from '../records/boards';

/**
 * Keyed by lane, and describe looks up the card's current lane here, so a new lane needs a label
 * too.
 */
const LABELS = {
  waiting_allocation: 'Waiting for allocation',
  waiting_loading: 'Waiting for loading',
  loaded: 'Loaded',
  in_service: 'In service',
};

/** The board that assigns customers' cargo to trucks. */
export const allocationBoardEndpoints = endpoints()
  .get('/trucks/allocation-board', (call) => {
    const { allocations } = call.var.side.records.boards;
    return reply(call, { cards: [...allocations].map(([truckId, card]) => describe(call, truckId, card)) });
  })
  .post('/trucks/allocation-board/allocate', async (call) => {
    const { customers, trucks, accounts, drivers } = call.var.side.records;
    const sent = await readFields(call, {
      truck_id: idIn(trucks),
      customer_id: recordIn(customers),
      driver_id: optional(idIn([...accounts, ...drivers])),
      pickup: text,
      destination: text,
    });
    const { truck_id: truckId, customer_id: customer, pickup, destination } = sent;
    const card = cardOf(call, truckId);
    // A card that already waits for loading passes this check, so a truck can be given to another
    // customer until it is loaded.
    if (card.lane === 'loaded' || card.lane === 'in_service') return refuse(call, 422, 'This truck is on the road.');
    const held = { customerId: customer.id, customerName: customer.customer_name, pickup, destination };
    Object.assign(card, held, { lane: 'waiting_loading' });
    // New entries go to the front, so the history reads from newest to oldest.
    card.allocationHistory.unshift({ action: 'allocated', pickup, destination, note: customer.customer_name });
    return reply(call, { card: describe(call, truckId, card) });
  })
  .post('/trucks/allocation-board/:truckId/loading-done', (call) =>
    change(call, 'loaded', (card) => {
      // Uses the first route that has this truck. Without one the card still becomes loaded, with
      // empty trip and route fields.
      const route = call.var.side.records.routes.find(({ truck_id }) => truck_id === call.req.param('truckId'));
      Object.assign(card, {
        tripId: route?.trip_id ?? '',
        routeId: route?.id ?? '',
        tripNumber: route?.trip_number ?? '',
        routeNumber: route?.route_number ?? '',
      });
    }),
  )
  .post('/trucks/allocation-board/:truckId/cancel', (call) =>
    change(call, 'waiting_allocation', (card) =>
      Object.assign(card, { customerId: '', customerName: '', pickup: '', destination: '' }),
    ),
  )
  .post('/trucks/allocation-board/:truckId/pdf', async (call) => {
    const truckId = call.req.param('truckId');
    const card = cardOf(call, truckId);
    const { document } = await readFields(call, { document: file });
    // The version is stored as text. The first upload gives 0 + 1, so "1", and replacing version
    // "2" gives "3". The earlier file isn't kept.
    const version = String(Number(card.pdf?.version ?? 0) + 1);
    card.pdf = { name: document.name, version, bytes: new Uint8Array(await document.arrayBuffer()) };
    return reply(call, { card: describe(call, truckId, card) });
  })
  .get('/trucks/allocation-board/:truckId/pdf', (call) => {
    const { pdf } = cardOf(call, call.req.param('truckId'));
    if (!pdf) return refuse(call, 404, 'This truck has no PDF.');
    return call.body(Uint8Array.from(pdf.bytes), 200, {
      'Content-Type': 'application/pdf',
      'Content-Disposition': `attachment; filename="${pdf.name}"`,
    });
  });

function cardOf(call: Call, truckId: string): TruckAllocation {
  const card = call.var.side.records.boards.allocations.get(truckId);
  if (!card) throw new Refusal(404, 'This truck is not on the board.');
  return card;
}

/**
 * Shared by the two ways out of waiting_loading. The lane is checked before anything changes, so a
 * refused call leaves the card and its history as they were. A repeated call is refused as well,
 * because the first one has already moved the card on.
 */
function change(call: Call, lane: TruckAllocation['lane'], adapt: (card: TruckAllocation) => void) {
  const truckId = call.req.param('truckId') ?? '';
  const card = cardOf(call, truckId);
  if (card.lane !== 'waiting_loading') return refuse(call, 422, "This truck isn't waiting to be loaded.");
  card.lane = lane;
  adapt(card);
  card.allocationHistory.unshift({ action: lane === 'loaded' ? 'loading done' : 'cancelled' });
  return reply(call, { card: describe(call, truckId, card) });
}

/**
 * Takes pdf out of the card before spreading the rest, so the file's bytes never end up in the
 * JSON. Clients get a link with the name and version instead.
 */
function describe(call: Call, truckId: string, { pdf, ...card }: TruckAllocation) {
  const truck = call.var.side.records.trucks.find(({ id }) => id === truckId);
  const url = `/trucks/allocation-board/${truckId}/pdf`;
  return {
    truckId,
    plate: truck?.registration_number ?? '',
    ...card,
    statusLabel: LABELS[card.lane],
    allocatable: card.lane === 'waiting_allocation',
    loadingDoneAllowed: card.lane === 'waiting_loading',
    pdfDocuments: pdf ? [{ url, name: pdf.name, version: pdf.version, fileAvailable: true }] : [],
  };
}
