import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import { isAssistantChitchat } from '../language/smallTalk';
import type { AssistantAction } from '../requests/assistantAction';
import { patchMemoryFromAssistantSession, updateConversationMemory } from './conversationMemory';
import type { ExportableAnswer } from './exportableAnswer';
import type { AssistantSession } from './session';
import { appendAuditEntry } from './trail';
import type { AssistantTurnOptions, AssistantTurnResult } from './turn';

const LONGEST_COMMAND = 120;

/** Adds a line to the audit trail, which the user can ask for. */
export function withAuditEntry(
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

/**
 * Saves in the session what a message was about and that it was carried out. Pass null as `snapshot` if the answer has
 * no rows.
 */
export function finalizeTurnResult(
  result: AssistantTurnResult,
  userText: string,
  action: AssistantAction | null | undefined,
  options: Pick<AssistantTurnOptions, 'userContext'>,
  snapshot?: AssistantDataSnapshot | null,
): AssistantTurnResult {
  if (!action) return result;
  const { session } = result;
  const rows = snapshot === undefined ? session.lastDataSnapshot : snapshot;
  const memory = updateConversationMemory(session.conversationMemory, userText, action, rows);
  const conversationMemory = patchMemoryFromAssistantSession(memory, session);
  const handsOut = snapshot
    ? ({ kind: 'rows', format: formatIn(action) } as const)
    : handOutOf(action, userText, result);
  return {
    ...result,
    session: withAuditEntry({ ...session, conversationMemory, handsOut }, userText, action.kind, 'executed', options),
  };
}

const formatIn = (action: AssistantAction) => ('format' in action ? action.format : undefined);

function handOutOf(
  action: AssistantAction,
  userText: string,
  { exported, session }: AssistantTurnResult,
): ExportableAnswer | null {
  // "Asante" (thanks) after a list doesn't change what "toa Excel" (give me Excel) exports.
  if (action.kind === 'reply' && isAssistantChitchat(userText)) return session.handsOut && { ...session.handsOut };
  const isFile = action.kind.startsWith('export_') || action.kind.startsWith('email_');
  return exported || !isFile ? action : null;
}
