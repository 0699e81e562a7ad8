import { isTown } from '../../answers/logistics/places';
import { isOrdinaryWord, isWorkOfCompanies } from '../../reading/ordinaryWords';
import { deedOf } from './beside/pieceKinds';
import { AGAINST, FOR, plus, type Weight } from './costs';
import { isFact, type KindFacts } from './kindFacts';
import type { OrderFrame } from './orderFrame';
import type { PartyPlace } from './partyPlaces';
import type { OrderInPieces, Piece } from './pieces';
import type { Purposes } from './purposes';
import { isSameRecord, type Seating } from './seating';

/** An order, as one kind looks at it. */
export interface OrderOfKind extends OrderInPieces {
  readonly frame: OrderFrame<unknown>;
  readonly facts: KindFacts;
  readonly places: readonly PartyPlace[];
  /** A noun of the kind names it. */
  readonly isCalled: boolean;
}

/** The same with its names in the slots of the kind, in one of the ways that they allow. */
export interface SeatedOrder extends OrderOfKind {
  readonly seating: Seating;
  /** The slots that somebody has. */
  readonly filled: readonly string[];
  /** Those that somebody should have. */
  readonly lacking: readonly string[];
  readonly purposes: Purposes;
  /** What belongs to none of them. */
  readonly besides: readonly Piece[];
}

const saysNoDeed = (pieces: readonly Piece[]) => pieces.every((piece) => deedOf(piece) === '');

/** "Arusha-Dar", "trip" */
const isRoute = (text: string) =>
  text.split(/[\s-]+/).every((word) => isTown(word) || /^(?:trip|safari|route|ya|kwenda|to)$/i.test(word));

/** Plain words without a place in an order that notes nothing. */
export const leftWords = ({ frame, purposes }: SeatedOrder) =>
  frame.isNoted ? [] : purposes.said.filter((text) => !isRoute(text));

/** "Benki xyz", "kutoka xyz" */
function unknownNamesIn(pieces: readonly Piece[]): number {
  const namesNext = (piece: Piece) =>
    (piece.is === 'label' && piece.sort !== 'truck') || (piece.is === 'side' && piece.side === 'from');
  return pieces.filter((piece, at) => namesNext(piece) && pieces[at + 1]?.is === 'plain').length;
}

const SENDS: readonly string[] = ['give', 'move', 'transfer'];
/** "Tuma laki 5 kwenda Selcom": whoever gets it isn't known, and is no purpose. */
function isSentToUnknown({ words, pieces }: OrderInPieces): boolean {
  const isUnknown = (piece: Piece | undefined) =>
    piece?.is === 'plain' &&
    !isRoute(words.slice(piece.from, piece.to)) &&
    !isOrdinaryWord(words.slice(piece.from, piece.to));
  return (
    pieces.some((piece) => SENDS.includes(deedOf(piece))) &&
    pieces.some((piece, at) => piece.is === 'side' && piece.side === 'to' && isUnknown(pieces[at + 1]))
  );
}

const isSureOwner = ({ piece: { named } }: PartyPlace) => (named.owner?.doubt ?? 2) < 1;

/** "Kibaha wana 4m, hamishia Gurudumu 1.5m", "kutoka salio lao": where somebody gives it, funds don't just grow. */
function hasGiver({ pieces, places, seating: { seats } }: SeatedOrder): boolean {
  const mayGive = ({ piece: { named }, isJoined }: PartyPlace) =>
    !isJoined && [named.account, named.supplier].some((each) => each && each.doubt < 2);
  // "Kibaha wametupa credit note, ingiza kwenye salio la Kibaha" names one of them twice.
  const isSeated = ({ piece: { named } }: PartyPlace) =>
    [...seats].some(([{ piece }, { sort }]) => isSameRecord(piece.named[sort], named[sort]));
  return (
    pieces.some((piece) => piece.is === 'side' && piece.side === 'from') ||
    places.some((place) => !seats.has(place) && !isSeated(place) && mayGive(place))
  );
}

/** Does an order of a kind in which money only comes to somebody speak of money that is paid? */
function isPaidInstead(order: SeatedOrder): boolean {
  const { frame, pieces, places, isCalled } = order;
  if (!Object.values(frame.slots).every(({ side }) => side === 'to')) return false;
  // "Weka bima ya T 810 DVD" records a cost: of funds, it would say "salio".
  const isOfTruck = !isCalled && pieces.some(({ is }) => is === 'truck');
  // "Ada ya chuo ya Pendo Tarimo, salio la Gurudumu" is paid from there: nobody says that it grows.
  const isOfOwner = places.some(isSureOwner) && !pieces.some((piece) => piece.is === 'verb' && piece.sense === 'put');
  return isOfTruck || isOfOwner || hasGiver(order);
}

/** "Load Ulinzi", but "ulinzi wa ofisi": behind one word that says nothing, it is somebody, and not what he sells. */
function isBehindUnknown(piece: Piece, { words, pieces }: OrderInPieces): boolean {
  const at = pieces.indexOf(piece);
  const [earlier, before] = [pieces[at - 2], pieces[at - 1]];
  const name = words.slice(piece.from, piece.to);
  return (
    before?.is === 'plain' &&
    earlier?.is !== 'plain' &&
    !isOrdinaryWord(words.slice(before.from, before.to)) &&
    (isWorkOfCompanies(name) || /^\p{Lu}/u.test(name))
  );
}

const sortsTaken = ({ slots }: OrderFrame<unknown>) => Object.values(slots).flatMap((slot) => slot.takes);

/** "1.8m ya Gurudumu, harbo ops": where nobody says what is done, whoever is named is no mere word of a note. */
function isPassedOver(order: SeatedOrder): boolean {
  const taking = sortsTaken(order.frame);
  const hasNoSlot = ({ piece }: PartyPlace) =>
    (['supplier', 'owner'] as const).some((sort) => {
      const { doubt = 3 } = piece.named[sort] ?? {};
      return !taking.includes(sort) && (doubt < 1 || (doubt === 2 && isBehindUnknown(piece, order)));
    }) && !Object.keys(piece.named).some((sort) => taking.some((each) => each === sort));
  return !order.facts.takesCash && saysNoDeed(order.besides) && order.places.some(hasNoSlot);
}

/** What the verbs and nouns of an order say of a kind: against it, and for it. */
function costsOfDeeds({ frame, facts, places, filled, purposes, besides }: SeatedOrder): readonly number[] {
  const { verbs, verbsForPurpose = [], topics, besides: alsoSaid = [], needs } = frame;
  const hasPurpose = purposes.said.length > 0 || purposes.reason !== undefined;
  // "Ada ya shule ya Esther Swai imelipwa kutoka …": what is paid for an owner is his, and no cash of the office.
  const isPaidForOwner = !sortsTaken(frame).includes('owner') && places.some(isSureOwner);
  const deeds = besides.filter((piece) => deedOf(piece) !== '');
  const isOf = (names: readonly string[]) => deeds.some((piece) => names.includes(deedOf(piece)));
  const against = deeds
    .filter((piece) => ![...verbs, ...verbsForPurpose, ...topics, ...alsoSaid].some((deed) => deed === deedOf(piece)))
    .reduce((sum, { is }) => sum + (is === 'topic' ? AGAINST.otherNoun : AGAINST.otherVerb), 0);
  const isDone =
    facts.takesCash === true || isOf(hasPurpose && !isPaidForOwner ? [...verbs, ...verbsForPurpose] : verbs);
  const byDeed = (isDone ? FOR.verb : 0) + (isOf(topics) ? FOR.noun : 0);
  if (frame.needsDeed && byDeed === 0) return [Number.POSITIVE_INFINITY];
  const isForSake = frame.isNoted && besides.some(({ is }) => is === 'sake');
  const signs = byDeed + (needs ? FOR.need : 0) + (isForSake ? FOR.sake : 0);
  // "900k cash from operations, permits Kasumbalesa" goes into nobody's funds, unless a verb says so.
  const ofCash = facts.takesCash === false && byDeed === 0 ? AGAINST.otherHint : 0;
  const isTold = filled.length > 1 || (frame.isNoted && hasPurpose);
  return [against, ofCash, signs, signs < 0 || isTold ? 0 : AGAINST.noSign];
}

/** Plain words that may be the name of whoever is missing. */
function mayBeNames({ frame, lacking, isCalled, purposes }: SeatedOrder): number {
  // "Withdrawal 1m, office rent": no account is called so.
  const lacksName = lacking.some((name) => frame.slots[name]?.takes.some((sort) => sort !== 'account'));
  return lacking.length > 0 && (lacksName || !isCalled || !purposes.isClear) ? purposes.mayBeNames : 0;
}

/** How badly an order fits a kind, without what can still be asked for. */
export function weightOf(order: SeatedOrder): Weight {
  const { frame, facts, pieces, seating, filled, purposes, besides, isCalled } = order;
  const isNotedTruck = ({ is }: Piece) => is === 'truck' && frame.needsBesideTruck !== undefined;
  const leftFacts = besides.filter(
    (piece) => isFact(piece) && !facts.isTaken(piece) && piece.is !== 'method' && !isNotedTruck(piece),
  );
  const isOnlyTold = !facts.isPriced && filled.length > 1 && frame.isNoted && purposes.said.length > 0;
  const hasReceiver = Object.values(frame.slots).some(({ side }) => side === 'to');
  return plus(
    seating.weight,
    isOnlyTold ? FOR.told : 0,
    ...costsOfDeeds(order),
    isPaidInstead(order) ? AGAINST.wrongSide : 0,
    unknownNamesIn(pieces) * AGAINST.unknownName,
    isPassedOver(order) ? AGAINST.leftName : 0,
    !hasReceiver && isSentToUnknown(order) ? AGAINST.wrongSide : 0,
    leftFacts.length * AGAINST.leftFact,
    leftWords(order).length * AGAINST.leftWords,
    purposes.told.length * AGAINST.tale,
    purposes.isCalledOther && saysNoDeed(besides) ? AGAINST.unknownDeed : 0,
    !isCalled && filled.some((name) => frame.slots[name]?.isRare) ? AGAINST.rareSlot : 0,
    mayBeNames(order) * AGAINST.mayBeName,
  );
}
