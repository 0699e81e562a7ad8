import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import type { AssistantAction } from '../requests/assistantAction';
import { patchMemoryFromAssistantSession, updateConversationMemory } from './conversationMemory';
import type { AssistantSession } from './session';
import { appendAuditEntry } from './trail';
import type { AssistantTurnOptions, AssistantTurnResult } from './turn';

const LONGEST_COMMAND = 120;

/** The session with one more line in the trail that the user can read back. */
export function noteInTrail(
  session: AssistantSession,
  command: string,
  actionKind: string,
  outcome: 'executed' | 'denied',
  { userContext }: Pick<AssistantTurnOptions, 'userContext'>,
): AssistantSession {
  const auditTrail = appendAuditEntry(session.auditTrail, {
    userLabel: userContext?.displayName || 'User',
    roleLabel: userContext?.roleLabel || 'User',
    command: command.slice(0, LONGEST_COMMAND),
    actionKind,
    outcome,
  });
  return { ...session, auditTrail };
}

/** Remembers what a turn was about and that it was carried out. An explicit null is no snapshot at all. */
export function finalizeTurnResult(
  result: AssistantTurnResult,
  userText: string,
  action: AssistantAction | null | undefined,
  options: Pick<AssistantTurnOptions, 'userContext'>,
  snapshot: AssistantDataSnapshot | null = result.session.lastDataSnapshot,
): AssistantTurnResult {
  if (!action) return result;
  const { session } = result;
  const memory = updateConversationMemory(session.conversationMemory, userText, action, snapshot);
  const conversationMemory = patchMemoryFromAssistantSession(memory, session);
  return {
    ...result,
    session: noteInTrail({ ...session, conversationMemory }, userText, action.kind, 'executed', options),
  };
}
