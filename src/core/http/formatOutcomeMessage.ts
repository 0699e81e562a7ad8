/*
 * Maps each status of a submission's outcome to a title and a sentence, without keeping any state.
 * Only two cases need help from elsewhere: a refusal gets its sentence from the error parser, and
 * a held submission gets its time from `findResendTime`.
 */
import { parseApiError } from './errorSentences';
import type { SubmissionOutcome } from './submissionMemory';
import { findResendTime } from './unconfirmedSubmission';

/**
 * The title and sentence that tell the user the result of a submission. `fallback` is for a refusal without a reason.
 */
export function formatOutcomeMessage(
  outcome: SubmissionOutcome,
  fallback: string,
): readonly [title: string, message: string] {
  switch (outcome.status) {
    case 'booked':
      // A repeat went out under an earlier try's key, so the user learns that two sends made one
      // record.
      return outcome.isRepeat
        ? ['Booked once', 'This was sent twice, but recorded only once. If you meant a second one, enter it again.']
        : ['Booked', 'This is now recorded.'];
    case 'booked before':
      return [
        'Booked before',
        'What you sent earlier is already recorded, and nothing new was added. Check the records.',
      ];
    case 'refused': {
      // Without an error there is nothing to parse, so the fallback is shown as it is.
      const sentence = outcome.error === undefined ? fallback : parseApiError(outcome.error, fallback);
      return [
        'Not booked',
        outcome.isRepeat ? `${sentence} Check the records: your earlier try may already be recorded.` : sentence,
      ];
    }
    case 'unknown':
      return ['Not confirmed', "This may already be recorded. Send it again to be sure. It won't be recorded twice."];
    case 'held': {
      // With a time, the user is told to wait and look first; without one, to send the earlier
      // submission again.
      const resendTime = findResendTime(outcome.unconfirmed);
      return [
        'Nothing was sent',
        `We don't know yet whether this was recorded: ${outcome.unconfirmed.title}. ${
          resendTime
            ? `It may still go through. Check the records after ${resendTime} before you send it again.`
            : 'Send that one again first.'
        }`,
      ];
    }
  }
}
