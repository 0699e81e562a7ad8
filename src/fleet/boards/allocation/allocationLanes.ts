import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

export const WAITING_ALLOCATION = 'waiting_allocation';
export const WAITING_LOADING = 'waiting_loading';
export const LOADED = 'loaded';
export const IN_SERVICE = 'in_service';

export type AllocationLane = 'waiting_allocation' | 'waiting_loading' | 'loaded' | 'in_service';

export const LANE_LABEL: Readonly<Record<AllocationLane, string>> = {
  waiting_allocation: 'Waiting for allocation',
  waiting_loading: 'Waiting for loading',
  loaded: 'Loaded',
  in_service: 'In service',
};

export interface StoredTruckPdf {
  readonly url: string;
  readonly name: string;
  readonly version: string;
  /** Says why the file is missing; empty if it's there. */
  readonly missingNote: string;
}

export interface AllocationCard {
  readonly truckId: string;
  readonly plate: string;
  readonly lane: string;
  readonly statusLabel: string;
  /** Whether the truck can be allocated to a customer. */
  readonly allocatable: boolean;
  readonly loadingDoneAllowed: boolean;
  readonly customerId: string;
  readonly customerName: string;
  readonly pickup: string;
  readonly destination: string;
  readonly tripId: string;
  readonly routeId: string;
  readonly tripNumber: string;
  readonly routeNumber: string;
  /** What is still missing before loading counts as complete. */
  readonly incompleteStep: string;
  readonly existingTripLinked: boolean;
  readonly existingTripNote: string;
  readonly pdf: StoredTruckPdf | null;
  readonly history: readonly string[];
}

const FILE_MISSING =
  'The saved PDF of this truck is missing. Upload the original PDF again. No other document can replace it.';

function readAllocationCard(row: JsonRecord): AllocationCard {
  const text = (name: string) => fieldText(row[name]);
  const [pdf] = readRecords(row.pdfDocuments);
  return {
    truckId: text('truckId'),
    plate: text('plate'),
    lane: text('lane') || classifyAllocationCard(row),
    statusLabel: text('statusLabel'),
    allocatable: Boolean(row.allocatable),
    loadingDoneAllowed: Boolean(row.loadingDoneAllowed),
    customerId: text('customerId'),
    customerName: text('customerName'),
    pickup: text('pickup'),
    destination: text('destination'),
    tripId: text('tripId'),
    routeId: text('routeId'),
    tripNumber: text('tripNumber'),
    routeNumber: text('routeNumber'),
    incompleteStep: text('incompleteStep'),
    existingTripLinked: Boolean(row.existingTripLinked),
    existingTripNote: text('existingTripNote'),
    pdf: pdf
      ? {
          url: fieldText(pdf.url),
          name: fieldText(pdf.name),
          version: fieldText(pdf.version),
          missingNote: pdf.fileAvailable === false ? fieldText(pdf.missingFileNote) || FILE_MISSING : '',
        }
      : null,
    history: readRecords(row.allocationHistory).slice(0, 4).map(historyLine),
  };
}

function historyLine({ action, pickup, destination, note }: JsonRecord): string {
  const [from, to] = [fieldText(pickup), fieldText(destination)];
  const places = from || to ? ` · ${from || '—'} → ${to || '—'}` : '';
  return `History: ${fieldText(action)}${places}${fieldText(note) && ` · ${fieldText(note)}`}`;
}

export function readAllocationBoard(reply: unknown): readonly AllocationCard[] {
  const inner = isJsonRecord(reply) && isJsonRecord(reply.data) ? reply.data : reply;
  return uniqueTruckCards(readRecords(isJsonRecord(inner) ? inner.cards : inner).map(readAllocationCard));
}

/** Reads the card in the answer to a write; null if the answer has none. */
export function readSavedAllocationCard(reply: unknown): AllocationCard | null {
  if (!isJsonRecord(reply)) return null;
  const card = reply.card ?? (isJsonRecord(reply.data) ? reply.data.card : null);
  return isJsonRecord(card) ? readAllocationCard(card) : null;
}

/** Works out the lane of a truck that the server sent without one. */
export function classifyAllocationCard(row: JsonRecord): AllocationLane {
  const stage = fieldText(row.assignmentStage).toLowerCase();
  const isLoaded = Boolean(row.loadingEnded) || stage === 'loaded';
  if (row.departed || (row.onTrip && isLoaded)) return IN_SERVICE;
  if (isLoaded) return LOADED;
  // A truck with a customer is waiting for its load, even if an earlier trip is still open.
  if (['waiting_loading', 'loading', 'loading_start'].includes(stage) || fieldText(row.customerId))
    return WAITING_LOADING;
  return row.onTrip ? IN_SERVICE : WAITING_ALLOCATION;
}

export function uniqueTruckCards(cards: readonly AllocationCard[]): readonly AllocationCard[] {
  const seen = new Set<string>();
  return cards.filter(({ truckId }) => truckId !== '' && !seen.has(truckId) && seen.add(truckId));
}

export function loadedResultIsComplete({ lane, tripId, routeId, incompleteStep }: AllocationCard): boolean {
  return lane === LOADED && tripId !== '' && routeId !== '' && incompleteStep === '';
}

type Move = (card: AllocationCard) => AllocationCard;

function move(cards: readonly AllocationCard[], truckId: string, change: Move): readonly AllocationCard[] {
  return uniqueTruckCards(cards).map((card) => (card.truckId === truckId.trim() ? change(card) : card));
}

function inLane(card: AllocationCard, lane: AllocationLane): AllocationCard {
  return {
    ...card,
    lane,
    statusLabel: LANE_LABEL[lane],
    allocatable: lane === WAITING_ALLOCATION,
    loadingDoneAllowed: lane === WAITING_LOADING,
    incompleteStep: '',
  };
}

type Allocation = Pick<AllocationCard, 'customerId' | 'customerName' | 'pickup' | 'destination'>;

/** Moves a card after an allocation, for servers whose answer doesn't include the new card. */
export function moveAllocated(
  cards: readonly AllocationCard[],
  truckId: string,
  to: Allocation,
): readonly AllocationCard[] {
  return move(cards, truckId, (card) =>
    card.allocatable || card.lane === WAITING_LOADING ? inLane({ ...card, ...to }, WAITING_LOADING) : card,
  );
}

/** Moves a card after its allocation was cancelled. A trip that existed before stays linked. */
export function moveCancelled(cards: readonly AllocationCard[], truckId: string): readonly AllocationCard[] {
  return move(cards, truckId, (card) => {
    if (card.lane !== WAITING_LOADING) return card;
    if (card.existingTripLinked) {
      return { ...card, existingTripNote: 'Existing trip remains linked. The waiting allocation hold was cancelled.' };
    }
    const none = { customerId: '', customerName: '', pickup: '', destination: '', tripId: '', routeId: '' };
    return inLane({ ...card, ...none, tripNumber: '', routeNumber: '', existingTripNote: '' }, WAITING_ALLOCATION);
  });
}

export type AllocationSaveKind = 'allocate' | 'loading_done' | 'cancel' | 'pdf';

/** Identifies a write on the board. Long keys are cut at the end, so the parts that differ come first. */
export function allocationSaveKey(kind: AllocationSaveKind, truckId: string, extra = ''): string {
  return `${kind}:${truckId.trim()}:${extra.trim()}`.slice(0, 120);
}
