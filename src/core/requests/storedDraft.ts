import { createTaskQueue } from '@/core/actions/taskQueue';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { readAccessTokenClaims } from '@/core/session/accessToken';
import { keyValueStore } from '@/platform/keyValueStore';

/** What a user has typed and not sent. It survives a restart of the app, and other users of the device don't see it. */
export interface StoredDraft {
  /** Null if there is no draft, or if it can't be loaded. Load the draft before you save the first change. */
  read(): Promise<JsonRecord | null>;
  /** Call this with every change. The changes are written one after another. */
  save(draft: JsonRecord): Promise<void>;
  remove(): Promise<void>;
}

/**
 * If the device's storage fails, only the draft is lost. `token` says whose draft it is, because drivers may share a
 * phone.
 */
export function createStoredDraft(name: string, token: string): StoredDraft {
  const inTurn = createTaskQueue();
  const key = () => scopedStorageKey([name, readTokenUserId(token)].filter(Boolean).join('.of.'));
  const quietly = <T>(work: () => Promise<T>) => inTurn(work).catch(() => null);

  /** Drafts of an earlier app version don't say whose they are. The first user who opens such a draft gets it. */
  async function takeOver(): Promise<string | null> {
    const left = scopedStorageKey(name);
    const text = await keyValueStore.get(left);
    if (text === null || left === key()) return text;
    await keyValueStore.set(key(), text);
    await keyValueStore.remove(left);
    return text;
  }

  return {
    read: async () => parseJsonRecord(await quietly(async () => (await keyValueStore.get(key())) ?? takeOver())),
    async save(draft) {
      await quietly(() => keyValueStore.set(key(), JSON.stringify(draft)));
    },
    async remove() {
      await quietly(() => keyValueStore.remove(key()));
    },
  };
}

/** The id of the session's user. Empty if the token doesn't contain it. */
export function readTokenUserId(token: string): string {
  return readAccessTokenClaims(token).userId ?? '';
}
