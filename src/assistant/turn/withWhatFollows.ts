import { assistantErrorMessage } from '../actions/askActions';
import type { AssistantTurnResult } from './turn';

/** What was booked stays told where the next step can't be taken, such as without a list that can't be read. */
export function withWhatFollows(
  done: AssistantTurnResult,
  next: Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult> {
  return next.catch((error: unknown) => ({ ...done, message: `${done.message}\n\n${assistantErrorMessage(error)}` }));
}
