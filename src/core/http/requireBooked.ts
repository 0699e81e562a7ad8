import { formatOutcomeMessage } from './formatOutcomeMessage';
import type { SubmissionOutcome } from './submissionMemory';
import { markWriteUnconfirmed } from './unconfirmedWrite';

/** The books contain what was sent, or an earlier try of it. */
export type BookedOutcome = Extract<SubmissionOutcome, { readonly status: 'booked' | 'booked before' }>;

/** Throws for every other outcome, like a plain write. For callers that show all failures in the same way. */
export function requireBooked(outcome: SubmissionOutcome): BookedOutcome {
  if (outcome.status === 'booked' || outcome.status === 'booked before') return outcome;
  throw buildSubmissionError(outcome);
}

/** The error for a submission that wasn't booked. `fallback` is for a refusal without a reason. */
export function buildSubmissionError(
  outcome: Exclude<SubmissionOutcome, BookedOutcome>,
  fallback = 'Nothing was saved.',
): unknown {
  // The last answer may only be about a repeat, so the first try may still have been saved.
  if (outcome.status === 'unknown') return markWriteUnconfirmed(outcome.error);
  const hasOwnWords = outcome.status === 'held' || outcome.isRepeat || outcome.error === undefined;
  return hasOwnWords ? new Error(formatOutcomeMessage(outcome, fallback)[1]) : outcome.error;
}
