import type { MoneyConversation } from '@/assistant/money/moneyConversation';
import { withoutPossessive } from '@/assistant/reading/spelling/writtenForms';
import { hasClosableDraft, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { unheardIn } from './everyPartHeard';

/**
 * What an order takes up from an earlier one never stands in the place of what it says itself: a name, an amount, a day
 * or a truck of it that its summary leaves out is asked about, and no yes passes that by.
 */
export async function withOrderHeard(
  result: AssistantTurnResult,
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult> {
  const { session } = result;
  const slot = waitingIn(session);
  const conversation = conversations.find((each) => each.slot === slot);
  const draft = conversation?.openIn(session);
  const now = slot && slot !== 'pendingAction' ? session[slot] : null;
  if (!conversation || !draft || !now || hasClosableDraft(turn.session)) return result;
  const unheard = await unheardIn(withoutPossessive(turn.words), { before: {}, now }, turn);
  if (unheard.length === 0) return result;
  const left = unheard.map(({ text }) => ({ text, isWeighty: true, isPlain: false }));
  return { ...result, ...(await conversation.goOn(draft, { ...turn, words: '', text: '', session }, left)) };
}
