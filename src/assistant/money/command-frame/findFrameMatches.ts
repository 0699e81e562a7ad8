import { isSameData } from '@/core/json/isSameData';

import { isTown } from '../../answers/logistics/places';
import { isPaidVerb } from '../../reading/moneyVerbs';
import type { CommandFrame, FactName, FilledFrame, SlotParty } from './commandFrame';
import type { CommandInPieces, CommandPiece } from './commandPieces';
import type { CommandTopic } from './commandWords';
import { addCosts, MATCH_BONUSES, type MatchCost, MISMATCH_COSTS } from './matchCosts';
import { findPartiesWithContext, type PartyWithContext } from './partiesWithContext';
import { findCommandPurposes, type Purposes } from './purposes';
import type { NamedRecordType } from './recordNames';
import { type SlotAssignment, slotAssignments } from './slotAssignments';

/** One way to read an order as a certain kind of money. */
export interface FrameMatch {
  /** How badly it fits. Missing facts don't count here. */
  readonly weight: MatchCost;
  /** `weight.sum` plus the costs of missing facts. */
  readonly cost: number;
  readonly filled: FilledFrame;
  readonly lacks: number;
  readonly isPriced: boolean;
  /** Words that fit nowhere. The reply repeats them, so that the user sees that they have no effect. */
  readonly told: readonly string[];
  readonly frame: CommandFrame<unknown>;
}

const FACTS = [
  ...([
    'amount',
    'day',
    'month',
    'method',
    'whole',
    'truck',
    'fleet',
    'leftOut',
    'invoice',
    'number',
    'trip',
    'sharing',
  ] as const),
] as const;
type Fact = Extract<CommandPiece, { is: (typeof FACTS)[number] }>;
const isFact = (piece: CommandPiece): piece is Fact => FACTS.some((is) => is === piece.is);
/**
 * Whether the user repeats a fact: "jumla 910,000, igawanywe" (910,000 in total, split it) says twice that the amount
 * is shared.
 */
const saysSame = ({ from: _, to: __, ...fact }: Fact, { from: ___, to: ____, ...other }: Fact) =>
  isSameData(fact, other);

/** Verbs and nouns of orders that change a supplier's balance. */
const FUNDS: readonly string[] = ['topup', 'transfer', 'balance', 'monthly', 'put', 'move', 'reduce'];
const deedOf = (piece: CommandPiece) => (piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : '');

const isNeeded = (need: FactName | CommandTopic | NamedRecordType, piece: CommandPiece) =>
  piece.is === need ||
  (piece.is === 'name' && Object.keys(piece.named).includes(need)) ||
  (piece.is === 'topic' && piece.topic === need) ||
  (need === 'cost' && piece.is === 'name' && piece.isCost);

const isRoute = (text: string) =>
  text.split(/[\s-]+/).every((word) => isTown(word) || /^(?:trip|safari|route|ya|kwenda|to)$/i.test(word));

/** Counts names that no record has: "benki xyz" (bank xyz), "kutoka xyz" (from xyz). */
function unknownNamesIn(pieces: readonly CommandPiece[]): number {
  const namesNext = (piece: CommandPiece) =>
    (piece.is === 'label' && piece.sort !== 'truck') || (piece.is === 'side' && piece.side === 'from');
  return pieces.filter((piece, at) => namesNext(piece) && pieces[at + 1]?.is === 'plain').length;
}

/** What an order's verbs and nouns cost if it is read as a certain kind of money. Matching ones give a bonus. */
function costsOfDeeds(
  frame: CommandFrame<unknown>,
  pieces: readonly CommandPiece[],
  {
    isMeant,
    isTold,
    hasPurpose,
  }: { readonly isMeant: boolean; readonly isTold: boolean; readonly hasPurpose: boolean },
): readonly number[] {
  const { verbs, verbsForPurpose = [], topics, besides = [] } = frame;
  const deeds = pieces.filter((piece) => deedOf(piece) !== '');
  const isOf = (names: readonly string[]) => deeds.some((piece) => names.includes(deedOf(piece)));
  const against = deeds
    .filter((piece) => ![...verbs, ...verbsForPurpose, ...topics, ...besides].some((deed) => deed === deedOf(piece)))
    .reduce((sum, { is }) => sum + (is === 'topic' ? MISMATCH_COSTS.otherNoun : MISMATCH_COSTS.otherVerb), 0);
  const byDeed =
    (isOf(hasPurpose ? [...verbs, ...verbsForPurpose] : verbs) ? MATCH_BONUSES.verb : 0) +
    (isOf(topics) ? MATCH_BONUSES.noun : 0);
  if (frame.needsDeed && byDeed === 0) return [Number.POSITIVE_INFINITY];
  const isForSake = frame.isNoted && pieces.some(({ is }) => is === 'sake');
  const signs = byDeed + (isMeant ? MATCH_BONUSES.need : 0) + (isForSake ? MATCH_BONUSES.sake : 0);
  return [against, signs, signs < 0 || isTold ? 0 : MISMATCH_COSTS.noSign];
}

/** A longer message is a pasted table, not an order. */
const MOST_PIECES = 60;

/** All ways to read an order as a certain kind of money. They differ in which party fills which slot. */
export function findFrameMatches(
  { words, pieces, note }: CommandInPieces,
  frame: CommandFrame<unknown>,
): readonly FrameMatch[] {
  const { slots, facts: own = [], needs, topics, isNoted } = frame;
  if (pieces.length > MOST_PIECES) return [];
  if (needs?.some((group) => !pieces.some((piece) => group.some((need) => isNeeded(need, piece))))) return [];
  const isCalled = pieces.some((piece) => piece.is === 'topic' && topics.includes(piece.topic));
  const textOf = ({ from, to }: CommandPiece) => words.slice(from, to);
  /**
   * A monthly expense is always recorded as unpaid. The reply repeats "imelipwa" (it has been paid), so that the user
   * notices.
   */
  const isPaid = (piece: CommandPiece) => isCalled && piece.is === 'verb' && isPaidVerb(textOf(piece));
  const states = frame.isUnpaid ? pieces.filter((piece) => isPaid(piece) || deedOf(piece) === 'debt') : [];
  const facts = pieces.filter(isFact);
  const takes = ({ is }: Fact) => is === 'amount' || is === 'day' || own.some((fact) => fact === is);
  const isFirst = (fact: Fact) =>
    fact.is === 'truck' || fact.is === 'leftOut' || facts.find(({ is }) => is === fact.is) === fact;
  const taken = facts.filter((fact) => takes(fact) && isFirst(fact));
  const factOf = <Is extends Fact['is']>(is: Is) =>
    taken.find((fact): fact is Extract<Fact, { is: Is }> => fact.is === is);
  const isKnown = (fact: Fact) => taken.some((each) => each === fact || saysSame(each, fact));
  const isPriced = factOf('amount') !== undefined || factOf('whole') !== undefined;
  /** Cash is the default, so the reply doesn't repeat it. */
  const methods = facts.filter((fact) => fact.is === 'method' && fact.method !== 'cash' && !taken.includes(fact));
  const said = {
    amount: factOf('amount'),
    day: factOf('day')?.day,
    month: factOf('month')?.month,
    method: factOf('method')?.method,
    isWhole: factOf('whole') !== undefined,
    sharing: factOf('sharing')?.sharing,
    trucks: taken.flatMap((fact) => (fact.is === 'truck' ? fact.plate : [])),
    fleet: factOf('fleet'),
    leftOut: taken.flatMap((fact) => (fact.is === 'leftOut' ? fact.plate : [])),
    invoice: factOf('invoice')?.number,
    number: factOf('number')?.number,
    trip: factOf('trip')?.number,
    note: note ?? undefined,
  };

  const places = findPartiesWithContext(words, pieces);
  const isOnlyGiven = Object.values(slots).every(({ side }) => side === 'to');

  /**
   * "Weka bima ya T 810 DVD" (enter the insurance of T 810 DVD) records a cost, although "weka" also means adding to a
   * balance.
   */
  const isOfTruck = isOnlyGiven && !isCalled && pieces.some(({ is }) => is === 'truck');

  /**
   * If someone gives the money, it isn't a plain addition to a balance: "Kibaha wana 4m, hamishia Gurudumu 1.5m"
   * (Kibaha have 4m, move 1.5m to Gurudumu).
   */
  function hasGiver(seats: SlotAssignment['seats']): boolean {
    const mayGive = ({ piece: { named }, isJoined }: PartyWithContext) =>
      !isJoined && [named.account, named.supplier].some((each) => each && each.doubt < 2);
    return (
      pieces.some((piece) => piece.is === 'side' && piece.side === 'from') ||
      places.some((place) => !seats.has(place) && mayGive(place))
    );
  }

  /**
   * Whether the default supplier would replace a source that the user has named: "kutoka Mlima Steel" (from Mlima
   * Steel).
   */
  function replacesSource(seats: SlotAssignment['seats']): boolean {
    const filled = [...seats.values()].map(({ slot }) => slot);
    const isSource = ({ side, piece }: PartyWithContext) =>
      side === 'from' && Object.values(piece.named).some(({ doubt }) => doubt < 1);
    return (
      Object.entries(slots).some(([name, { hasDefault }]) => hasDefault && !filled.includes(name)) &&
      places.some((place) => !seats.has(place) && isSource(place))
    );
  }

  function fitWith({ seats, weight: ofNames }: SlotAssignment): FrameMatch | null {
    const filled = [...seats.values()].map(({ slot }) => slot);
    const isEmpty = (name: string) => !filled.includes(name);
    const keys = Object.keys(slots).filter((name) => slots[name]?.isKey);
    if (!isCalled && keys.length > 0 && keys.every(isEmpty)) return null;
    const seated = [...seats.keys()].map(({ piece }): CommandPiece => piece);
    const isTaken = (piece: CommandPiece) => seated.includes(piece) || (isFact(piece) && isKnown(piece));
    const purposes: Purposes = findCommandPurposes(words, pieces, isTaken, frame.hasReason);
    const besides = pieces.filter((piece) => !purposes.taken.has(piece) && !states.includes(piece));
    const lacking = Object.keys(slots).filter((name) => !slots[name]?.isOptional && isEmpty(name));
    const left = isNoted ? [] : purposes.said.filter((text) => !isRoute(text));
    const hasPurpose = purposes.said.length > 0 || purposes.hasReason;
    const isTold = filled.length > 1 || (isNoted && hasPurpose);
    const weight = addCosts(
      ofNames,
      !isPriced && filled.length > 1 && isNoted && purposes.said.length > 0 ? MATCH_BONUSES.told : 0,
      ...costsOfDeeds(frame, besides, { isMeant: needs !== undefined, isTold, hasPurpose }),
      isOfTruck || (isOnlyGiven && hasGiver(seats)) || replacesSource(seats) ? MISMATCH_COSTS.wrongSide : 0,
      unknownNamesIn(pieces) * MISMATCH_COSTS.unknownName,
      besides.filter((piece) => isFact(piece) && !isKnown(piece) && piece.is !== 'method').length *
        MISMATCH_COSTS.leftFact,
      left.length * MISMATCH_COSTS.leftWords,
      (purposes.told.length + states.length) * MISMATCH_COSTS.tale,
      !isCalled && filled.some((name) => slots[name]?.isRare) ? MISMATCH_COSTS.rareSlot : 0,
      lacking.length > 0 ? purposes.mayBeNames * MISMATCH_COSTS.mayBeName : 0,
    );
    return {
      weight,
      cost:
        weight.sum +
        lacking.length * MISMATCH_COSTS.lackingParty +
        (isPriced ? 0 : MISMATCH_COSTS.lackingAmount) +
        (frame.isCalled && purposes.said.length === 0 ? MISMATCH_COSTS.lackingName : 0),
      filled: {
        ...said,
        parties: partiesOf(seats),
        purposes: purposes.said,
      },
      lacks: lacking.length + (isPriced ? 0 : 1),
      isPriced,
      told: [...left, ...purposes.told, ...purposes.asides, ...[...states, ...methods].map(textOf)],
      frame,
    };
  }

  /**
   * Nobody pays themselves: in "kutoka Nuru kwenda Tunduma" (from Nuru to Tunduma), Nuru's branch in Tunduma receives,
   * so another branch gives.
   */
  function withoutOthers(parties: readonly (readonly [string, SlotParty])[]) {
    const sure = parties.flatMap(
      ([
        ,
        {
          records: [record, another],
        },
      ]) => (another ? [] : record),
    );
    return parties.map(([slot, party]): readonly [string, SlotParty] => {
      const [first, ...others] = party.records.filter((each) => !sure.includes(each));
      return [slot, first ? { ...party, records: [first, ...others] } : party];
    });
  }

  function partiesOf(seats: SlotAssignment['seats']): FilledFrame['parties'] {
    const parties = [...seats].flatMap(([{ piece }, { slot, sort }]): (readonly [string, SlotParty])[] => {
      const [first, ...others] = piece.named[sort]?.records ?? [];
      return first ? [[slot, { said: words.slice(piece.from, piece.to), sort, records: [first, ...others] }]] : [];
    });
    return Object.fromEntries(withoutOthers(parties));
  }

  const isFunded = frame.isFunded || pieces.some((piece) => FUNDS.includes(deedOf(piece)));
  return [...slotAssignments(places, slots, isFunded)].flatMap((seating) => fitWith(seating) ?? []);
}
