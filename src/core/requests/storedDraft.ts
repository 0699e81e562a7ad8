import { createTurns } from '@/core/actions/turns';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { readAccessTokenClaims } from '@/core/session/accessToken';
import { keyValueStore } from '@/platform/keyValueStore';

/** What somebody has typed and not sent: it outlives the screen and the app, and belongs to him. */
export interface StoredDraft {
  /** Null for none, or for one that can't be read. Read it before the first change is saved. */
  read(): Promise<JsonRecord | null>;
  /** With every change. They are written one after another. */
  save(draft: JsonRecord): Promise<void>;
  remove(): Promise<void>;
}

/** A full or locked store costs only the draft. `token` tells whose it is: several drivers may share a phone. */
export function createStoredDraft(name: string, token: string): StoredDraft {
  const inTurn = createTurns();
  const key = () => scopedStorageKey([name, ownerOf(token)].filter(Boolean).join('.of.'));
  const quietly = <T>(work: () => Promise<T>) => inTurn(work).catch(() => null);

  /** An earlier version didn't say whose a draft is: whoever opens it now has it. */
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

/** Whose session it is; empty for one that doesn't say. */
export function ownerOf(token: string): string {
  return readAccessTokenClaims(token).userId ?? '';
}
