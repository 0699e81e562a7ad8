import { runAssistantAction } from '../actions/actionTable';
import { isNonTransferAssistantCommand } from '../language/draftInterruption';
import { readAnswer } from '../reading/readAnswer';
import type { AssistantAction } from '../requests/assistantAction';
import type { Conversation } from './conversation';
import { describeActiveAssistantDraft, hasClosableDraft } from './draftSlots';
import { emptyAssistantSession } from './session';
import type { AssistantTurnResult, Turn } from './turn';

/** An export, a mail or a new record that was shown and waits for a yes. */
export const pendingAction: Conversation<AssistantAction> = {
  slot: 'pendingAction',
  starts: () => false,
  continues: (_, turn) => readAnswer(turn.words) !== null,
  async answer({ words, session, options }) {
    const action = session.pendingAction;
    const said = readAnswer(words);
    if (!action || said === null) return null;
    const rest = { ...session, pendingAction: null };
    if (said === 'no') {
      return { message: 'Imefutwa — sikufanya chochote. / Cancelled — nothing was done.', session: rest };
    }
    const { dataSnapshot, ...reply } = await runAssistantAction(action, options);
    return { ...reply, session: dataSnapshot ? { ...rest, lastDataSnapshot: dataSnapshot } : rest };
  },
};

export async function nothingWaits({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  const said = readAnswer(words);
  if (said === null) return null;
  const message =
    said === 'yes'
      ? 'Hakuna kitu kinachosubiri — sema kwanza unachotaka nifanye, kisha thibitisha kwa ndio.'
      : 'Hakuna kitu kinachosubiri uthibitisho.';
  return { message, session };
}

/** Another request ends what waits: a draft with a word about it, a preview without one. */
export function dropOpenDraft(turn: Turn): Turn {
  const { session, text } = turn;
  if (hasClosableDraft(session) && isNonTransferAssistantCommand(text)) {
    return { ...turn, session: emptyAssistantSession(), closedDraft: describeActiveAssistantDraft(session) };
  }
  return session.pendingAction ? { ...turn, session: { ...session, pendingAction: null } } : turn;
}
