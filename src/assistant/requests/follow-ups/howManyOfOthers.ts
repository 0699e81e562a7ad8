/*
 * Turns a message that only names another kind of record into a count of that kind, when a plain
 * count came before.
 */
import type { Meaning } from '../meanings';
import type { Step } from '../talkBefore';

const COUNTED: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers', 'staff', 'trucks', 'trailers'];

/** "Na magari?" below the number of all customers: how many of these there are. */
export const howManyOfOthers: Step = ({ read, saidBefore, subject, wasOfNobody, isNamed }) => {
  const [kind, another] = subject;
  // One other meaning, as in count, trucks and unpaid, and the count was narrowed, so this step
  // declines.
  const wasCounted =
    saidBefore.includes('count') && saidBefore.every((said) => said === 'count' || COUNTED.includes(said));
  const isOtherKind = kind !== undefined && !another && COUNTED.includes(kind) && !saidBefore.includes(kind);
  const isOfAll = wasOfNobody && !isNamed && read.periods.length === 0 && !read.says.has('which');
  // Undefined lets the later phrases try; null would end the search.
  return wasCounted && isOtherKind && isOfAll ? { ...read, says: new Set([kind, 'count']) } : undefined;
};
