import { createTurns } from '@/core/actions/turns';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

/** What a driver has typed and not sent: it outlives the panel and the app. */
interface StoredDraft {
  /** Null for none, or for one that can't be read. Read it before the first change is saved. */
  read(): Promise<JsonRecord | null>;
  /** With every change. They are written one after another. */
  save(draft: JsonRecord): Promise<void>;
  remove(): Promise<void>;
}

/** A full or locked store costs the driver only the draft. */
export function createStoredDraft(name: string): StoredDraft {
  const inTurn = createTurns();
  const key = () => scopedStorageKey(name);
  const quietly = <T>(work: () => Promise<T>) => inTurn(work).catch(() => null);
  return {
    read: async () => parseJsonRecord(await quietly(() => keyValueStore.get(key()))),
    async save(draft) {
      await quietly(() => keyValueStore.set(key(), JSON.stringify(draft)));
    },
    async remove() {
      await quietly(() => keyValueStore.remove(key()));
    },
  };
}
