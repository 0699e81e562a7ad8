import type { CommandFrame, Slot } from './commandFrame';
import {
  addCosts,
  interpolateByDoubt,
  MATCH_BONUSES,
  type MatchCost,
  MISMATCH_COSTS,
  ORDINARY_WORD_COSTS,
  ZERO_COST,
} from './matchCosts';
import type { PartyWithContext } from './partiesWithContext';
import type { NamedRecordType, PossibleRecords } from './recordNames';

interface Seat {
  readonly slot: string;
  readonly sort: NamedRecordType;
}

/** Which of the named parties fills which slot. The others are only mentioned. */
export interface SlotAssignment {
  readonly seats: ReadonlyMap<PartyWithContext, Seat>;
  readonly weight: MatchCost;
}

function costOfSide({ side, hint }: PartyWithContext, sort: NamedRecordType, slot: Slot): number {
  if (!slot.side) return 0;
  if (side) return side === slot.side ? MATCH_BONUSES.side : MISMATCH_COSTS.wrongSide;
  if (sort !== 'supplier' || !hint) return 0;
  return hint === slot.side ? MATCH_BONUSES.hint : MISMATCH_COSTS.otherHint;
}

/** Whether the name only describes a thing: "tairi za Gurudumu" (Gurudumu's tyres). */
function tellsWhose({ isJoined, side, label }: PartyWithContext, sort: NamedRecordType): boolean {
  return isJoined && !side && !label && (sort === 'supplier' || sort === 'account');
}

/** What it costs to put a name into a slot. `isFunded` is true if the order changes a supplier's balance. */
function costInSlot(
  place: PartyWithContext,
  sort: NamedRecordType,
  { doubt }: PossibleRecords,
  slot: Slot,
  isFunded: boolean,
): number {
  const { side, hint, label, isCompany } = place;
  const isShop = isFunded || isCompany || slot.isShop || side !== null || hint === 'from';
  const byName =
    label === sort
      ? 0
      : doubt < 2
        ? doubt * MISMATCH_COSTS.doubt
        : isShop
          ? MISMATCH_COSTS.doubt / 2
          : MISMATCH_COSTS.trade;
  const byLabel = label && label !== sort ? MISMATCH_COSTS.wrongLabel : 0;
  return (
    byName +
    byLabel +
    costOfSide(place, sort, slot) +
    (tellsWhose(place, sort) && !(slot.isShop && doubt < 1) ? MISMATCH_COSTS.ownerOfThing : 0)
  );
}

function costAsWords(place: PartyWithContext, isFunded: boolean): number {
  const { piece, side, hint, label, isCompany, isJoined, isBeside } = place;
  const { named, isCost } = piece;
  const sorts = Object.keys(named);
  if (isCost || sorts.join() === 'driver') return 0;
  if (label) return MISMATCH_COSTS.wrongLabel;
  const doubt = Math.min(...Object.values(named).map((each) => each.doubt));
  if (!['account', 'supplier', 'owner'].some((sort) => sorts.includes(sort))) {
    return interpolateByDoubt(doubt, isBeside ? ORDINARY_WORD_COSTS.other : ORDINARY_WORD_COSTS.otherApart);
  }
  // "Lipa fundi" (pay the mechanic) means a man, not the supplier "Fundi".
  if (doubt === 2 && hint === 'to' && !side && !isFunded && !isCompany) return 0;
  // "Kutoka operations" (from operations) can only mean the account.
  if (side && named.account && doubt < 1) return ORDINARY_WORD_COSTS.sided[0];
  const stands = side ? 'sided' : isJoined ? 'joined' : isBeside ? 'beside' : 'apart';
  return interpolateByDoubt(doubt, ORDINARY_WORD_COSTS[stands]);
}

/** All ways to put the named parties into slots. Each party may also be left out. */
export function* slotAssignments(
  places: readonly PartyWithContext[],
  slots: CommandFrame<unknown>['slots'],
  isFunded: boolean,
  { seats, weight }: SlotAssignment = { seats: new Map(), weight: ZERO_COST },
): Generator<SlotAssignment> {
  const [place, ...others] = places;
  if (!place) {
    yield { seats, weight };
    return;
  }
  const filled = [...seats.values()].map(({ slot }) => slot);
  for (const [name, slot] of Object.entries(slots)) {
    for (const sort of filled.includes(name) ? [] : slot.takes) {
      const named = place.piece.named[sort];
      if (!named) continue;
      const more = costInSlot(place, sort, named, slot, isFunded);
      const next = { seats: new Map([...seats, [place, { slot: name, sort }]]), weight: addCosts(weight, more) };
      yield* slotAssignments(others, slots, isFunded, next);
    }
  }
  // Leaving out a name costs extra if it clearly fits a free slot.
  const isSure = (sort: NamedRecordType, isShop = false) =>
    place.piece.named[sort]?.doubt === 0 && (isShop || !tellsWhose(place, sort));
  const isFree = Object.entries(slots).some(
    ([name, { takes, isShop }]) => !filled.includes(name) && takes.some((sort) => isSure(sort, isShop)),
  );
  const asWords = costAsWords(place, isFunded) + (isFree ? MISMATCH_COSTS.freeSlot : 0);
  yield* slotAssignments(others, slots, isFunded, { seats, weight: addCosts(weight, asWords) });
}
