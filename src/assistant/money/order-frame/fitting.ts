import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { isTill } from '@/assistant/reading/names/till';
import { normTruckPlate } from '@/records/trucks/plates';
import { deedOf } from './beside/pieceKinds';
import { AGAINST, type Weight } from './costs';
import { kindFactsOf } from './kindFacts';
import type { FactName, Filled, OrderFrame, Party } from './orderFrame';
import type { Topic } from './orderWords';
import { partyPlacesIn } from './partyPlaces';
import type { OrderInPieces, Piece } from './pieces';
import { purposesIn } from './purposes';
import type { Sort } from './recordNames';
import { isSameRecord, type Seating, seatings } from './seating';
import { leftWords, type OrderOfKind, type SeatedOrder, weightOf } from './weighing';

/** An order as one kind would have it. */
export interface Fit {
  /** How badly it fits, without what can still be asked for. */
  readonly weight: Weight;
  /** The same with it. */
  readonly cost: number;
  readonly filled: Filled;
  /** Parties and the amount, as far as they aren't said. */
  readonly lacks: number;
  readonly isPriced: boolean;
  /** Words that the reply has to name back. */
  readonly told: readonly string[];
  /** Clauses that order nothing: only if they name somebody else are they named, too. */
  readonly asides: readonly string[];
  /** Trucks, and what may say that there are more: "403, 999 na 742", "gari la Magreth". Each has to be in the draft. */
  readonly trucks: readonly string[];
  readonly frame: OrderFrame<unknown>;
}

/** Verbs and nouns with which money goes into funds, or out of them. */
const FUNDS: readonly string[] = ['topup', 'transfer', 'balance', 'monthly', 'put', 'move', 'reduce'];

const PAYS_OR_GIVES: readonly string[] = ['pay', 'give'];

const isNeeded = (need: FactName | Topic | Sort, piece: Piece) =>
  piece.is === need ||
  (piece.is === 'name' && Object.keys(piece.named).includes(need)) ||
  (piece.is === 'topic' && piece.topic === need) ||
  (need === 'cost' && piece.is === 'name' && piece.isCost);

/** Has an order what none of the kind is without? */
function hasNeeded(pieces: readonly Piece[], { needs = [], needsBesideTruck }: OrderFrame<unknown>): boolean {
  const isOfTruck = pieces.some(({ is }) => is === 'truck');
  // "Mizani wametupiga faini, T 160 DXJ, nimelipa petty cash": nobody's funds are filled by cash on the road.
  const isFromTill = pieces.some(
    (piece) => piece.is === 'name' && piece.named.account?.records.every(({ label }) => isTill(label)),
  );
  const counts = (deed: string) => !(isFromTill && PAYS_OR_GIVES.includes(deed));
  return (
    needs.every((group) => pieces.some((piece) => group.some((need) => isNeeded(need, piece)))) &&
    (!needsBesideTruck ||
      !isOfTruck ||
      pieces.some((piece) => needsBesideTruck.some((deed) => deed === deedOf(piece) && counts(deed))))
  );
}

const WHICH_TRUCK =
  /^(?:(?:ni|[yz]a|kwa|for)\s+)*(?:gari|lori|truck|lorry)\s+(?:[yl]a|of|driven by|a(?:na|li)\p{L}*endesha)\s+\p{L}/iu;
/** "Gari analoendesha Magreth": of a truck's cost, it is no word of a note. */
export const saysWhichTruck = (text: string) => WHICH_TRUCK.test(text);

/** "Kutoka Nuru kwenda Tunduma": of those called so, whoever receives gives nothing. */
function withoutOthers(parties: readonly (readonly [string, Party])[]) {
  const sure = parties.flatMap(([, { records }]) => (records.length > 1 ? [] : records[0]));
  return parties.map(([slot, party]): readonly [string, Party] => {
    const [first, ...others] = party.records.filter((each) => !sure.includes(each));
    return [slot, first ? { ...party, records: [first, ...others] } : party];
  });
}

function partiesOf({ words, seating: { seats } }: SeatedOrder): Filled['parties'] {
  const parties = [...seats].flatMap(([{ piece }, { slot, sort }]): (readonly [string, Party])[] => {
    const [first, ...others] = piece.named[sort]?.records ?? [];
    return first ? [[slot, { said: words.slice(piece.from, piece.to), sort, records: [first, ...others] }]] : [];
  });
  return Object.fromEntries(withoutOthers(parties));
}

/** Null where nobody sits where somebody has to. */
function seated(order: OrderOfKind, seating: Seating): SeatedOrder | null {
  const { words, pieces, frame, facts, isCalled } = order;
  const { slots, hasReason } = frame;
  const filled = [...seating.seats.values()].map(({ slot }) => slot);
  const isEmpty = (name: string) => !filled.includes(name);
  const keys = Object.keys(slots).filter((name) => slots[name]?.isKey);
  if (!isCalled && keys.length > 0 && keys.every(isEmpty)) return null;
  const isSeated = (piece: Piece) =>
    piece.is === 'name' &&
    [...seating.seats].some(
      ([place, { sort }]) => place.piece === piece || isSameRecord(place.piece.named[sort], piece.named[sort]),
    );
  const purposes = purposesIn(words, pieces, (piece) => isSeated(piece) || facts.isTaken(piece), {
    hasReason,
    // "The money Rusumo hold for us": a lone word is no purpose of money that somebody gets.
    isFunded: Object.values(slots).some(({ side }) => side === 'to'),
  });
  const lacking = Object.keys(slots).filter((name) => !slots[name]?.isOptional && isEmpty(name));
  const besides = pieces.filter((piece) => !purposes.taken.has(piece));
  return { ...order, seating, filled, lacking, purposes, besides };
}

/** What a cost is called, and which one is paid, is looked for in all that may say what the money is for. */
const isSearched = ({ isNoted, isCalled, isOwed }: OrderFrame<unknown>) => !isNoted || isCalled || isOwed;

/** What the draft notes. */
function notedOf({ pieces, note, frame, purposes }: SeatedOrder): readonly string[] {
  const { facts = [] } = frame;
  const { noted, isClear, isNamed } = purposes;
  // An invoice tells what is paid: "wamemaliza deni" says no more.
  const isEnough = note === null ? isClear || !facts.includes('invoice') : isNamed;
  // "Toa 20,000, parking, T 919 DBP": without a place of their own, the note names them, or an invoice tells which.
  const spokenTrucks = facts.some((fact) => fact === 'truck' || fact === 'invoice')
    ? []
    : pieces.flatMap((piece) => (piece.is === 'truck' ? piece.plate : []));
  return [
    ...(noted !== undefined && isEnough ? [noted] : []),
    ...spokenTrucks.filter((plate) => !normTruckPlate(noted).includes(normTruckPlate(plate))),
  ];
}

/** "T 810 DVD insurance Bima Salama 480k" is called by who sells it; "bima" alone names nobody. */
const isCostNamed = ({ words, facts, purposes, seating: { seats } }: SeatedOrder) =>
  purposes.said.length > 0 ||
  // "Weighbridge Mizani, 80,000 kila moja": only such a cost is shared.
  facts.sharing !== undefined ||
  [...seats].some(
    ([{ piece }, { sort }]) =>
      (piece.named[sort]?.doubt ?? 2) < 2 && namesStandingCost(words.slice(piece.from, piece.to)),
  );

function trucksOf({ words, pieces, frame, facts }: SeatedOrder, described: readonly string[]): readonly string[] {
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  const { trucks, sharing } = facts.filled;
  const numbers = pieces.filter((piece) => piece.is === 'plain' && /^\d{3}$/.test(textOf(piece))).map(textOf);
  // "T 504 DWS … 30,000 kila moja": another one was meant, too.
  const each = trucks.length === 1 && sharing === 'each' ? facts.sharing : undefined;
  return [...trucks, ...(frame.facts?.includes('truck') ? numbers : []), ...described, ...(each ? [textOf(each)] : [])];
}

function fitOf(order: SeatedOrder): Fit {
  const { words, frame, facts, lacking, purposes } = order;
  const weight = weightOf(order);
  const described = frame.facts?.includes('truck') ? purposes.said.filter(saysWhichTruck) : [];
  return {
    weight,
    cost:
      weight.sum +
      lacking.length * AGAINST.lackingParty +
      (facts.isPriced ? 0 : AGAINST.lackingAmount) +
      (frame.isCalled && !isCostNamed(order) ? AGAINST.lackingName : 0),
    filled: {
      ...facts.filled,
      note: facts.filled.note ?? purposes.reason,
      parties: partiesOf(order),
      purposes: isSearched(frame) ? purposes.said.filter((text) => !described.includes(text)) : notedOf(order),
    },
    lacks: lacking.length + (facts.isPriced ? 0 : 1),
    isPriced: facts.isPriced,
    told: [
      ...leftWords(order),
      ...(isSearched(frame) ? [] : purposes.passed),
      ...purposes.told,
      ...facts.otherMethods.map(({ from, to }) => words.slice(from, to)),
    ],
    asides: purposes.asides,
    trucks: trucksOf(order, described),
    frame,
  };
}

/** The order as a kind would have it, in each way that its names allow. */
export function fitsOf(order: OrderInPieces, frame: OrderFrame<unknown>): readonly Fit[] {
  const { words, pieces } = order;
  if (!hasNeeded(pieces, frame)) return [];
  const isCalled = pieces.some((piece) => piece.is === 'topic' && frame.topics.includes(piece.topic));
  const places = partyPlacesIn(words, pieces);
  const ofKind = { ...order, frame, facts: kindFactsOf(order, frame), places, isCalled };
  const isFunded = frame.isFunded || pieces.some((piece) => FUNDS.includes(deedOf(piece)));
  return [...seatings(places, frame.slots, isFunded)].flatMap((seating) => {
    const found = seated(ofKind, seating);
    return found ? fitOf(found) : [];
  });
}
