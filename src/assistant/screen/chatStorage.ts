import { createTaskQueue } from '@/core/actions/taskQueue';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { longTextStore } from '@/platform/longTextStore';

import { type AssistantSession, emptyAssistantSession, readStoredSession } from '../turn/session';
import { type AssistantMessage, readStoredMessage } from './chatMessage';

export interface StoredChat {
  /** Empty if nothing was saved. */
  readonly messages: readonly AssistantMessage[];
  readonly session: AssistantSession;
}

/** Stores the chat of one user in one role. */
export interface ChatStorage {
  /**
   * Rejects if the device's storage can't be read. Don't save anything then, because it would overwrite the saved chat.
   */
  load(): Promise<StoredChat>;
  /** Never rejects. */
  save(chat: StoredChat): Promise<void>;
  clear(): Promise<void>;
}

const CHAT = 'qim_assistant_chat:v2';
const SESSION = 'qim_assistant_session:v2';
const KEPT_MESSAGES = 40;

/** The rows of the last answer. They are deleted on sign-out, like cached lists. */
const ANSWER = 'qim_assistant_answer';
/** Parts of the session that contain many records, which are too long for a phone's small storage. */
const WITH_ROWS = [
  'expenseImport',
  'bankReconDraft',
  'invoiceBatchCheckDraft',
  'customerInvoiceStatementDraft',
] as const satisfies readonly (keyof AssistantSession)[];

/** Saves one after the other, so that an older chat never overwrites a newer one. */
const inTurn = createTaskQueue();

export function createChatStorage(userId: string, role: string): ChatStorage {
  const owner = `${userId.trim() || 'signed-out'}:${role.trim().toLowerCase() || 'unknown-role'}`;
  const [chatKey, sessionKey] = [`${CHAT}:${owner}`, `${SESSION}:${owner}`];
  const rowsKey = `${sessionKey}:rows`;
  const answerKey = scopedStorageKey(`${ANSWER}:${owner}`);
  const epoch = currentAuthSessionEpoch();
  let savedRows: readonly unknown[] = [];
  let savedAnswer: AssistantSession['lastDataSnapshot'] = null;

  async function write({ messages, session }: StoredChat): Promise<void> {
    const short: Record<string, unknown> = { ...session, newestMessage: messages.at(-1)?.id };
    for (const slot of [...WITH_ROWS, 'lastDataSnapshot']) delete short[slot];
    await keyValueStore.set(chatKey, JSON.stringify(messages.slice(-KEPT_MESSAGES)));
    await keyValueStore.set(sessionKey, JSON.stringify(short));
  }

  async function writeRows(session: AssistantSession): Promise<void> {
    const rows = WITH_ROWS.map((slot) => session[slot]);
    if (rows.every((each, index) => each === (savedRows[index] ?? null))) return;
    savedRows = rows;
    const held = WITH_ROWS.map((slot) => [slot, session[slot]]).filter(([, each]) => each !== null);
    if (held.length === 0) await longTextStore.remove(rowsKey);
    else await longTextStore.set(rowsKey, JSON.stringify(Object.fromEntries(held)));
  }

  async function writeAnswer({ lastDataSnapshot }: AssistantSession): Promise<void> {
    // The user may have signed out before the answer was complete.
    if (lastDataSnapshot === savedAnswer || authSessionWasReplaced(epoch)) return;
    savedAnswer = lastDataSnapshot;
    if (lastDataSnapshot) await longTextStore.set(answerKey, JSON.stringify({ lastDataSnapshot }));
    else await longTextStore.remove(answerKey);
  }

  return {
    load: () =>
      inTurn(async () => {
        const [chat, session] = await Promise.all([keyValueStore.get(chatKey), keyValueStore.get(sessionKey)]);
        const [rows, answer] = await Promise.all(
          [rowsKey, answerKey].map((key) => longTextStore.get(key).then(parseJsonRecord, () => null)),
        );
        const short = parseJsonRecord(session);
        const restored = readStoredSession({ ...short, ...rows, lastDataSnapshot: null, ...answer });
        savedAnswer = restored.lastDataSnapshot;
        // Earlier versions saved the rows of the last answer together with the work. An empty list makes the next save
        // remove them.
        savedRows = rows && 'lastDataSnapshot' in rows ? [] : WITH_ROWS.map((slot) => restored[slot]);
        const messages = untilMessage(readMessages(chat), short?.newestMessage);
        return { messages, session: session ? restored : emptyAssistantSession() };
      }),
    save: (chat) =>
      inTurn(async () => {
        try {
          await write(chat);
        } catch {
          // The storage is full. Delete the rows, because they can be loaded again. The user's messages can't.
          await longTextStore.removeMany([rowsKey, answerKey]);
          await write(chat);
        }
        await writeRows(chat.session);
        await writeAnswer(chat.session);
      }).catch(() => {}),
    clear: () =>
      inTurn(async () => {
        savedRows = [];
        savedAnswer = null;
        await keyValueStore.removeMany([chatKey, sessionKey]);
        await longTextStore.removeMany([rowsKey, answerKey]);
      }).catch(() => {}),
  };
}

/**
 * Drops messages that are newer than the saved session. Otherwise, a "ndio" (yes) could answer a summary that the
 * session doesn't contain.
 */
function untilMessage(messages: readonly AssistantMessage[], newest: unknown): readonly AssistantMessage[] {
  const at = messages.findIndex(({ id }) => id === newest);
  return at < 0 ? messages : messages.slice(0, at + 1);
}

function readMessages(text: string | null): readonly AssistantMessage[] {
  const stored: JsonRecord | null = parseJsonRecord(`{"messages":${text ?? '[]'}}`);
  const messages: readonly unknown[] = Array.isArray(stored?.messages) ? stored.messages : [];
  return messages.slice(-KEPT_MESSAGES).flatMap((message) => readStoredMessage(message) ?? []);
}
