import { createTaskQueue } from '@/core/actions/taskQueue';
import { getApiEnvironment } from '@/core/environment/apiEnvironment';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { keyValueStore } from '@/platform/keyValueStore';

import { redactAuditText } from './redactAuditText';

export type AuditOutcome =
  'answered' | 'awaiting_confirmation' | 'confirmed' | 'cancelled' | 'denied' | 'executed' | 'draft' | 'error';

export interface AssistantAuditInput {
  readonly query: string;
  readonly action_kind: string;
  readonly outcome: AuditOutcome;
  readonly detail?: string;
  readonly from_voice: boolean;
}

/** What the server receives about one message. */
export interface AssistantAuditEntry extends AssistantAuditInput {
  readonly client_ref: string;
  readonly at: string;
  readonly platform: string;
}

export const ASSISTANT_AUDIT_QUEUE_KEY = '@qim_assistant_audit_queue_v1';
export const ASSISTANT_AUDIT_QUEUE_LIMIT = 300;
export const ASSISTANT_AUDIT_BATCH_SIZE = 40;

/** The field that says which user an entry belongs to. It is never sent. */
const OWNER = 'owner';

const inTurn = createTaskQueue();
let flushing: Promise<void> | null = null;

function ownerOf(userId: string): string {
  return `${getApiEnvironment()}:${userId}`;
}

function entriesIn(text: string | null): readonly JsonRecord[] {
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(stored) ? stored.filter(isJsonRecord) : [];
  } catch {
    return [];
  }
}

/** Makes one change after another, also across browser tabs. If the queue can't be loaded, it isn't overwritten. */
function changeQueue(next: (entries: readonly JsonRecord[]) => readonly JsonRecord[]): Promise<void> {
  return inTurn(() =>
    keyValueStore.update(ASSISTANT_AUDIT_QUEUE_KEY, (text) =>
      JSON.stringify(next(entriesIn(text)).slice(-ASSISTANT_AUDIT_QUEUE_LIMIT)),
    ),
  );
}

function newEntry({ query, action_kind, detail, ...input }: AssistantAuditInput): AssistantAuditEntry {
  return {
    ...input,
    client_ref: `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`,
    at: new Date().toISOString(),
    platform: getDeviceInfo().os,
    query: redactAuditText(query).slice(0, 500),
    action_kind: action_kind.slice(0, 80),
    ...(detail && { detail: redactAuditText(detail).slice(0, 500) }),
  };
}

/** Saves an entry on the device and sends all waiting entries. Never throws. */
export async function recordAssistantAudit(
  token: string | null,
  input: AssistantAuditInput,
  userId: string,
): Promise<void> {
  const entry = { ...newEntry(input), [OWNER]: ownerOf(userId) };
  try {
    await changeQueue((entries) => [...entries, entry]);
  } catch {
    return;
  }
  void flushAssistantAudit(token, userId);
}

/** Sends this user's waiting entries, the oldest first. If that fails, they stay for the next time. Never throws. */
export function flushAssistantAudit(token: string | null, userId: string): Promise<void> {
  if (!token) return Promise.resolve();
  flushing ??= sendAll(token, ownerOf(userId))
    .catch(() => {})
    .finally(() => {
      flushing = null;
    });
  return flushing;
}

async function sendAll(token: string, owner: string): Promise<void> {
  for (;;) {
    const waiting = entriesIn(await keyValueStore.get(ASSISTANT_AUDIT_QUEUE_KEY));
    // Entries from earlier versions of the app don't say which user they belong to.
    const batch = waiting.filter((entry) => (entry[OWNER] ?? owner) === owner).slice(0, ASSISTANT_AUDIT_BATCH_SIZE);
    if (batch.length === 0) return;
    const entries = batch.map(({ [OWNER]: _, ...entry }) => entry);
    await mutateAuthedResource('POST', '/assistant/audit', token, { entries }, { priority: false, timeoutMs: 20_000 });
    const sent = new Set(batch.map(({ client_ref }) => fieldText(client_ref)));
    await changeQueue((now) => now.filter(({ client_ref }) => !sent.has(fieldText(client_ref))));
  }
}
