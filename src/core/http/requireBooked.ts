import { submissionFailure } from './outcomeWords';
import type { Outcome } from './submissionMemory';
import { asUnclearWrite } from './unclearWrite';

/** The books hold what was sent, or an earlier try in its place. */
export type BookedOutcome = Extract<Outcome, { readonly status: 'booked' | 'booked before' }>;

/** For who tells all failures in one way: every other outcome fails, as a plain write does. */
export function requireBooked(outcome: Outcome): BookedOutcome {
  switch (outcome.status) {
    case 'booked':
    case 'booked before':
      return outcome;
    case 'unknown':
      throw asUnclearWrite(outcome.error);
    case 'refused':
      throw outcome.error;
    case 'held':
      throw submissionFailure(outcome, '');
  }
}
