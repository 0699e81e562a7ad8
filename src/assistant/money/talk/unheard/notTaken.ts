import { ANSWERS, exampleOf } from '@/assistant/money/talk/moneyTexts';
import type { OpenReply, ReplySteps } from '@/assistant/money/talk/replySteps';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';

export const SUMMARY_AGAIN = 'Andika ndio kuona muhtasari tena.';

/** Nothing of what was said is in the draft: a yes has to be said again, to a new summary. */
export function tellNotTaken<Draft extends JsonRecord>(
  { open, turn }: OpenReply<Draft>,
  { drafts }: ReplySteps<Draft>,
  message: string,
): AssistantTurnResult {
  return { message, session: drafts.holding(turn.session, { ...open, isWaiting: false }), suggestions: ANSWERS };
}

export function tellNotSeen<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): AssistantTurnResult {
  const example = exampleOf(steps.kind);
  const message = `Sikuona cha kubadilisha kwa "${reply.words}". Anza na unachobadilisha, mfano ${example}. ${SUMMARY_AGAIN}`;
  return tellNotTaken(reply, steps, message);
}
