import { outcomeWords } from './outcomeWords';
import type { Outcome } from './submissionMemory';
import { asUnclearWrite } from './unclearWrite';

/** The books hold what was sent, or an earlier try in its place. */
export type BookedOutcome = Extract<Outcome, { readonly status: 'booked' | 'booked before' }>;

/** For who tells all failures in one way: every other outcome fails, as a plain write does. */
export function requireBooked(outcome: Outcome): BookedOutcome {
  if (outcome.status === 'booked' || outcome.status === 'booked before') return outcome;
  throw submissionFailure(outcome);
}

/** The same as a value. `fallback` is for a refusal without words. */
export function submissionFailure(outcome: Exclude<Outcome, BookedOutcome>, fallback = 'It was not saved.'): unknown {
  // A server that was busy with a repeat has said nothing of the first try.
  if (outcome.status === 'unknown') return asUnclearWrite(outcome.error);
  const hasOwnWords = outcome.status === 'held' || outcome.isRepeat || outcome.error === undefined;
  return hasOwnWords ? new Error(outcomeWords(outcome, fallback)[1]) : outcome.error;
}
