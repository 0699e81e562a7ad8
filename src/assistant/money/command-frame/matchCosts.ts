/**
 * What speaks against reading an order as a certain kind of money. Only the ranking matters: a fact that fits nowhere
 * costs more than a missing one.
 */
export const MISMATCH_COSTS = {
  /** "Kutoka" (from) before the name of the recipient. */
  wrongSide: 4,
  /** "Supplier" before the name of an account. */
  wrongLabel: 4,
  /** A verb, but no word such as "from" or "to", speaks for the other side. */
  otherHint: 1.5,
  /** "Lipa fundi" (pay the mechanic) means a man, not the supplier "Fundi Truck Spares". */
  trade: 3.2,
  /** "Tairi za Gurudumu" (Gurudumu's tyres) tells whose tyres they are, not who is paid. */
  ownerOfThing: 2,
  freeSlot: 0.6,
  rareSlot: 1,
  /** For each degree of doubt that a word is this name. See `PossibleRecords.doubt`. */
  doubt: 0.6,
  otherVerb: 2.5,
  otherNoun: 3,
  /** A figure, a truck or a day that fits nowhere. */
  leftFact: 3,
  /** A name that no record has, such as "benki xyz" (bank xyz). */
  unknownName: 3,
  /** If a party is missing, unknown words may be its name. */
  mayBeName: 1.5,
  leftWords: 1.5,
  tale: 1,
  lackingParty: 1.5,
  lackingName: 2,
  lackingAmount: 1,
  /** No verb, noun, purpose or second name tells what the user wants. */
  noSign: 1,
} as const;

/** `sum` is lowered by bonuses, `against` isn't. With both, bonuses can't hide strong objections. */
export interface MatchCost {
  readonly against: number;
  readonly sum: number;
}

export const ZERO_COST: MatchCost = { against: 0, sum: 0 };

export function addCosts({ against, sum }: MatchCost, ...more: readonly number[]): MatchCost {
  return {
    against: more.reduce((all, each) => all + Math.max(each, 0), against),
    sum: more.reduce((all, each) => all + each, sum),
  };
}

export const MATCH_BONUSES = {
  noun: -2,
  verb: -1,
  side: -0.5,
  hint: -0.3,
  sake: -0.5,
  need: -0.5,
  told: -0.4,
} as const;

/** Costs of reading a name as ordinary words, for a `doubt` of 0, 1 and 2. */
export const ORDINARY_WORD_COSTS = {
  /** After a word such as "from": "kutoka Isaka" (from Isaka). */
  sided: [3, 1, 2],
  /** The name belongs to the words before it: "fundi wa Gurudumu" (Gurudumu's mechanic). */
  joined: [0.7, 0.1, 0],
  beside: [3, 0.7, 0],
  apart: [4, 2, 1.2],
  /** Customers and companies, who receive no money. */
  other: [0.3, 0.3, 0.3],
  otherApart: [1, 1, 1],
} as const;

export function interpolateByDoubt(doubt: number, [none, one, two]: readonly [number, number, number]): number {
  return doubt < 1 ? none + doubt * (one - none) : one + Math.min(doubt - 1, 1) * (two - one);
}
