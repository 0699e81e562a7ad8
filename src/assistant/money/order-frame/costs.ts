/**
 * What speaks against an order of some kind, and what for it. Only their order counts: what was said and has no place
 * weighs more than what can still be asked for.
 */
export const AGAINST = {
  /** "Kutoka" beside whoever would get the money. */
  wrongSide: 4,
  /** "Supplier" beside an account. */
  wrongLabel: 4,
  /** A verb says so, and no word for the side. */
  otherHint: 1.5,
  /** "Lipa fundi" pays the man, and not the shop that has the word in its name. */
  trade: 3.2,
  /** "Tairi za Gurudumu" tells whose tyres they are. */
  ownerOfThing: 2,
  freeSlot: 0.6,
  rareSlot: 1,
  /** A name that isn't quite one, for each degree of doubt. */
  doubt: 0.6,
  otherVerb: 2.5,
  otherNoun: 3,
  /** A figure, a truck or a day without a place. */
  leftFact: 3,
  /** "Benki xyz" */
  unknownName: 3,
  /** Where somebody is missing, plain words may be his name. */
  mayBeName: 1.5,
  leftWords: 1.5,
  tale: 1,
  lackingParty: 1.5,
  lackingName: 2,
  lackingAmount: 1,
  /** No verb, no noun, no purpose and no second name: nobody knows what is wanted. */
  noSign: 1,
} as const;

/** What is for an order never makes up for much that is against it: both are kept. */
export interface Weight {
  readonly against: number;
  readonly sum: number;
}

export const NOTHING: Weight = { against: 0, sum: 0 };

export function plus({ against, sum }: Weight, ...more: readonly number[]): Weight {
  return {
    against: more.reduce((all, each) => all + Math.max(each, 0), against),
    sum: more.reduce((all, each) => all + each, sum),
  };
}

export const FOR = { noun: -2, verb: -1, side: -0.5, hint: -0.3, sake: -0.5, need: -0.5, told: -0.4 } as const;

/** A name among the plain words of an order: without a doubt, as a town or half a name, and as a trade. */
export const AS_WORDS = {
  /** "Kutoka Isaka" */
  sided: [3, 1, 2],
  /** "Fundi wa Gurudumu" */
  joined: [0.7, 0.1, 0],
  beside: [3, 0.7, 0],
  apart: [4, 2, 1.2],
  /** A customer, a company: no money goes there. */
  other: [0.3, 0.3, 0.3],
  otherApart: [1, 1, 1],
} as const;

export function byDoubt(doubt: number, [none, one, two]: readonly [number, number, number]): number {
  return doubt < 1 ? none + doubt * (one - none) : one + Math.min(doubt - 1, 1) * (two - one);
}
