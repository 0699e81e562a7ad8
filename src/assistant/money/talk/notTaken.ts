import type { JsonRecord } from '@/core/json/jsonRecord';

import type { AssistantTurnResult } from '../../turn/turn';
import { ANSWERS, exampleOf } from './moneyTexts';
import type { OpenReply, ReplySteps } from './replySteps';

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
