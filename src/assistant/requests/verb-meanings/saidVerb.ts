import type { Verb, VerbRoot } from '@/assistant/language/swahiliVerbs';
import type { Meaning } from '../meanings';

/** A verb in the form in which somebody has said it. */
export interface SaidVerb extends Verb {
  readonly word: string;
  /** "Kupakia" */
  readonly isInfinitive: boolean;
}

/** Null where it says nothing of the records, undefined where nobody knows what is meant. */
export type VerbSays = Meaning | null | undefined;
export type VerbMeanings = Partial<Readonly<Record<VerbRoot, (verb: SaidVerb) => VerbSays>>>;

type Saying = (verb: SaidVerb) => VerbSays;
export const always =
  (says: VerbSays): Saying =>
  () =>
    says;
/** "Nisubiri" wishes, and asks nothing of the records. */
export const unlessWished =
  (says: VerbSays): Saying =>
  ({ isWish }) =>
    isWish ? undefined : says;
/** What hasn't been done, no list tells. */
export const unlessNegated =
  (says: VerbSays): Saying =>
  ({ isNegative }) =>
    isNegative ? undefined : says;
/** "Kupakia" is only what is to be done, "pakia" an order. */
export const unlessOrdered =
  (says: VerbSays): Saying =>
  ({ isWish, isInfinitive }) =>
    isWish && !isInfinitive ? undefined : says;
