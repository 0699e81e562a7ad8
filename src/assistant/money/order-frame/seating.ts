import { AGAINST, AS_WORDS, addCosts, byDoubt, FOR, NOTHING, type Weight } from './costs';
import type { OrderFrame, Slot } from './orderFrame';
import type { PartyPlace } from './partyPlaces';
import type { Named, Sort } from './recordNames';

interface Seat {
  readonly slot: string;
  readonly sort: Sort;
}

/** Which of the named parties fills which slot. The others are only mentioned. */
export interface Seating {
  readonly seats: ReadonlyMap<PartyPlace, Seat>;
  readonly weight: Weight;
}

function costOfSide({ side, hint }: PartyPlace, sort: Sort, slot: Slot): number {
  if (!slot.side) return 0;
  if (side) return side === slot.side ? FOR.side : AGAINST.wrongSide;
  if (sort !== 'supplier' || !hint) return 0;
  return hint === slot.side ? FOR.hint : AGAINST.otherHint;
}

/** Whether the name only describes a thing: "tairi za Gurudumu" (Gurudumu's tyres). */
function tellsWhose({ isJoined, side, label }: PartyPlace, sort: Sort): boolean {
  return isJoined && !side && !label && (sort === 'supplier' || sort === 'account');
}

/** What it costs to put a name into a slot. `isFunded` is true if the order changes a supplier's balance. */
function costInSlot(place: PartyPlace, sort: Sort, { doubt }: Named, slot: Slot, isFunded: boolean): number {
  const { side, hint, label, isCompany } = place;
  const isShop = isFunded || isCompany || slot.isShop || side !== null || hint === 'from';
  const byName = label === sort ? 0 : doubt < 2 ? doubt * AGAINST.doubt : isShop ? AGAINST.doubt / 2 : AGAINST.trade;
  const byLabel = label && label !== sort ? AGAINST.wrongLabel : 0;
  return (
    byName +
    byLabel +
    costOfSide(place, sort, slot) +
    (tellsWhose(place, sort) && !(slot.isShop && doubt < 1) ? AGAINST.ownerOfThing : 0)
  );
}

function costAsWords(place: PartyPlace, isFunded: boolean): number {
  const { piece, side, hint, label, isCompany, isJoined, isBeside } = place;
  const { named, isCost } = piece;
  const sorts = Object.keys(named);
  if (isCost || sorts.join() === 'driver') return 0;
  if (label) return AGAINST.wrongLabel;
  const doubt = Math.min(...Object.values(named).map((each) => each.doubt));
  if (!['account', 'supplier', 'owner'].some((sort) => sorts.includes(sort))) {
    return byDoubt(doubt, isBeside ? AS_WORDS.other : AS_WORDS.otherApart);
  }
  // "Lipa fundi" (pay the mechanic) means a man, not the supplier "Fundi".
  if (doubt === 2 && hint === 'to' && !side && !isFunded && !isCompany) return 0;
  // "Kutoka operations" (from operations) can only mean the account.
  if (side && named.account && doubt < 1) return AS_WORDS.sided[0];
  const stands = side ? 'sided' : isJoined ? 'joined' : isBeside ? 'beside' : 'apart';
  return byDoubt(doubt, AS_WORDS[stands]);
}

/** All ways to put the named parties into slots. Each party may also be left out. */
export function* slotAssignments(
  places: readonly PartyPlace[],
  slots: OrderFrame<unknown>['slots'],
  isFunded: boolean,
  { seats, weight }: Seating = { seats: new Map(), weight: NOTHING },
): Generator<Seating> {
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
  const isSure = (sort: Sort, isShop = false) =>
    place.piece.named[sort]?.doubt === 0 && (isShop || !tellsWhose(place, sort));
  const isFree = Object.entries(slots).some(
    ([name, { takes, isShop }]) => !filled.includes(name) && takes.some((sort) => isSure(sort, isShop)),
  );
  const asWords = costAsWords(place, isFunded) + (isFree ? AGAINST.freeSlot : 0);
  yield* slotAssignments(others, slots, isFunded, { seats, weight: addCosts(weight, asWords) });
}
