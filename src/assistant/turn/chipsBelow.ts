import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { inOwnNames } from '../help/ownNames';
import { ANYTHING, YES_OR_NO } from '../language/followUpChips';
import { hasClosableDraft, isAnythingOpen, waitingIn } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

/** Of a reply that proposes nothing itself. */
function usualChips(session: AssistantSession): readonly string[] {
  if (session.isSummaryPast) return ANYTHING;
  if (waitingIn(session)) return YES_OR_NO;
  return hasClosableDraft(session) ? ['ghairi'] : ANYTHING;
}

/** What is offered below a reply, in names that the company's records hold. */
export async function chipsBelow(
  { message, suggestions }: Pick<AssistantTurnResult, 'message' | 'suggestions'>,
  session: AssistantSession,
  token: string | null,
): Promise<readonly string[]> {
  const proposed = suggestions ?? usualChips(session);
  // A yes or no is offered only to what waits for one.
  const chips = isAnythingOpen(session) ? proposed : proposed.filter((chip) => readAnswer(chip) === null);
  return inOwnNames(chips, message, token);
}
