import { createTurns } from '@/core/actions/turns';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { longTextStore } from '@/platform/longTextStore';

import { type AssistantSession, emptyAssistantSession, readStoredSession } from '../turn/session';
import { type AssistantMessage, readMessage } from './chatMessage';

export interface StoredChat {
  /** None when nothing was stored. */
  readonly messages: readonly AssistantMessage[];
  readonly session: AssistantSession;
}

/** One chat of one user in one role. */
export interface ChatStorage {
  /** Fails when the device can't read: what lies there must not be written over then. */
  load(): Promise<StoredChat>;
  /** Never fails. */
  save(chat: StoredChat): Promise<void>;
  clear(): Promise<void>;
}

const CHAT = 'qim_assistant_chat:v2';
const SESSION = 'qim_assistant_session:v2';
const KEPT_MESSAGES = 40;

/** Its rows are gone with the sign-out, as saved lists are. */
const ANSWER = 'qim_assistant_answer';
/** Work that holds rows of the company's records, which are too long for a phone's small store. */
const WITH_ROWS = [
  'expenseImport',
  'bankReconDraft',
  'invoiceBatchCheckDraft',
  'customerInvoiceStatementDraft',
] as const satisfies readonly (keyof AssistantSession)[];

/** One change after another: an older chat never takes the place of a newer one. */
const inTurn = createTurns();

export function chatStorage(userId: string, role: string): ChatStorage {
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
    // A turn may end after the sign-out.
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
        // Earlier versions kept the answer among the work: that is written anew without it.
        savedRows = rows && 'lastDataSnapshot' in rows ? [] : WITH_ROWS.map((slot) => restored[slot]);
        const messages = untilMessage(readMessages(chat), short?.newestMessage);
        return { messages, session: session ? restored : emptyAssistantSession() };
      }),
    save: (chat) =>
      inTurn(async () => {
        try {
          await write(chat);
        } catch {
          // No room: rows can be read again, what people wrote can't.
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

/** The app may end between the two writes: a "ndio" must never answer a summary that the session doesn't know. */
function untilMessage(messages: readonly AssistantMessage[], newest: unknown): readonly AssistantMessage[] {
  const at = messages.findIndex(({ id }) => id === newest);
  return at < 0 ? messages : messages.slice(0, at + 1);
}

function readMessages(text: string | null): readonly AssistantMessage[] {
  const stored: JsonRecord | null = parseJsonRecord(`{"messages":${text ?? '[]'}}`);
  const messages: readonly unknown[] = Array.isArray(stored?.messages) ? stored.messages : [];
  return messages.slice(-KEPT_MESSAGES).flatMap((message) => readMessage(message) ?? []);
}
