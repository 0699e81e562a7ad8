import { assistantErrorMessage } from '../actions/askActions';
import type { AssistantTurnResult } from './turn';

/**
 * Continues with `next` after a record was saved. If that fails, the user still reads that the record was saved, and
 * why the next step failed.
 */
export function continueAfterSaving(
  done: AssistantTurnResult,
  next: Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult> {
  return next.catch((error: unknown) => ({ ...done, message: `${done.message}\n\n${assistantErrorMessage(error)}` }));
}
