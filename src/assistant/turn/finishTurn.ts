import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import type { AssistantAction } from '../requests/assistantAction';
import { patchMemoryFromAssistantSession, updateConversationMemory } from './conversationMemory';
import type { HandOut } from './handOut';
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
  snapshot?: AssistantDataSnapshot | null,
): AssistantTurnResult {
  if (!action) return result;
  const { session } = result;
  const rows = snapshot === undefined ? session.lastDataSnapshot : snapshot;
  const memory = updateConversationMemory(session.conversationMemory, userText, action, rows);
  const conversationMemory = patchMemoryFromAssistantSession(memory, session);
  const account = accountOfOwner(action);
  const handsOut =
    account ?? (snapshot ? ({ kind: 'rows', format: formatIn(action) } as const) : handOutOf(action, userText, result));
  return {
    ...result,
    session: noteInTrail({ ...session, conversationMemory, handsOut }, userText, action.kind, 'executed', options),
  };
}

/** "Ripoti ya Mariam ya Oktoba" is told as a profit; as a file it is their whole account. */
function accountOfOwner(action: AssistantAction): HandOut | null {
  if (action.kind !== 'tell_records' || action.about !== 'result' || !action.says.includes('report')) return null;
  const [owner, another] = action.names;
  if (owner?.kind !== 'owner' || another) return null;
  const { name: ownerQuery, id: ownerId } = owner;
  const { period } = action;
  return { kind: 'export_truck_owner_report', ownerQuery, ownerId, format: 'pdf', scope: 'owner', period };
}

const formatIn = (action: AssistantAction) => ('format' in action ? action.format : undefined);

function handOutOf(
  action: AssistantAction,
  userText: string,
  { exported, session }: AssistantTurnResult,
): HandOut | null {
  // "Asante" below a list isn't the end of it.
  if (action.kind === 'reply' && isAssistantChitchat(userText)) return session.handsOut && { ...session.handsOut };
  const isFile = action.kind.startsWith('export_') || action.kind.startsWith('email_');
  return exported || !isFile ? action : null;
}
