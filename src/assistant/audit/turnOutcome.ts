/*
 * Classifies each assistant message for the audit log and queues the record. The classification
 * compares the session before and after the message, so both snapshots must come from the same
 * turn. Successful and failed turns end in the same recording step, which is not awaited, so a
 * reply never waits for storage or the network.
 */
import { errorText } from '@/core/text/errorText';

import { isMoneyWriteActionKind } from '../actions/roleGate';
import { readYesOrNo } from '../reading/readYesOrNo';
import { activeDraftKind } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnOptions, AssistantTurnResult } from '../turn/turn';
import { type AssistantAuditInput, recordAssistantAudit } from './auditQueue';

type Outcome = Pick<AssistantAuditInput, 'action_kind' | 'outcome'>;

/** Compares the session before and after a message to tell what came of it. The first rule that applies decides. */
export function turnOutcome(words: string, before: AssistantSession, after: AssistantSession): Outcome {
  const [newest] = after.auditTrail;
  // The trail is read newest first. If its head is still the same object, this message added
  // nothing, and the kind falls back to 'reply'.
  const added = newest === before.auditTrail[0] ? undefined : newest;
  const kind = added?.actionKind ?? 'reply';
  const [asked, waits] = [before.pendingAction, after.pendingAction];
  // This must precede the yes/no rule: a different pending object means a new question was put,
  // whatever the words were.
  if (waits && waits !== asked) return { outcome: 'awaiting_confirmation', action_kind: waits.kind };
  const answer = readYesOrNo(words);
  // An answer counts only if a question was open and is now gone. A "yes" that leaves the same
  // action pending falls through to the later rules.
  if (asked && !waits && answer) {
    return { outcome: answer === 'yes' ? 'confirmed' : 'cancelled', action_kind: asked.kind };
  }
  if (added?.outcome === 'denied') return { outcome: 'denied', action_kind: kind };
  if (added && isMoneyWriteActionKind(kind)) return { outcome: 'executed', action_kind: kind };
  const draft = added ? undefined : activeDraftKind(after);
  return draft ? { outcome: 'draft', action_kind: draft } : { outcome: 'answered', action_kind: kind };
}

function record(words: string, outcome: Outcome, detail: string, options: AssistantTurnOptions): void {
  const { token, userId = '', fromVoice = false } = options;
  void recordAssistantAudit(token, { query: words, ...outcome, detail, from_voice: fromVoice }, userId);
}

/** Adds a message to the audit log without delaying the reply. */
export function logTurn(
  words: string,
  before: AssistantSession,
  { message, session }: AssistantTurnResult,
  options: AssistantTurnOptions,
): void {
  // Only the first line of the reply is kept, cut to 200 characters.
  record(words, turnOutcome(words, before, session), (message.split('\n')[0] ?? '').slice(0, 200), options);
}

export function logFailedTurn(words: string, error: unknown, options: AssistantTurnOptions): void {
  record(words, { outcome: 'error', action_kind: 'error' }, errorText(error, String(error)), options);
}
