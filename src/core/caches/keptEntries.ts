import { createTurns } from '@/core/actions/turns';
import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

/** Small facts by id that outlive the app, together in one text of the device. */
export interface KeptEntries<Value> {
  get(id: string): Promise<Value | null>;
  /** Puts what `next` makes of the entry in its place; null removes it. */
  change<Next extends Value | null>(id: string, next: (kept: Value | null) => Next): Promise<Next>;
}

/**
 * The text is read anew each time, since another tab may have changed it. While it can't be read nothing is
 * written, or the entries in it would be lost: changes wait in memory, where they count already. `read` gives null
 * for what is no entry.
 */
export function createKeptEntries<Value>(name: string, read: (stored: unknown) => Value | null): KeptEntries<Value> {
  const inTurn = createTurns();
  let kept = new Map<string, Value>();
  const waiting = new Map<string, Value | null>();

  async function readAgain(): Promise<boolean> {
    try {
      const stored = Object.entries(parseJsonRecord(await keyValueStore.get(name)) ?? {});
      kept = new Map();
      for (const [id, text] of stored) put(id, read(text));
      for (const [id, value] of waiting) put(id, value);
      return true;
    } catch {
      return false;
    }
  }

  function put(id: string, value: Value | null): void {
    if (value === null) kept.delete(id);
    else kept.set(id, value);
  }

  return {
    get: (id) =>
      inTurn(async () => {
        await readAgain();
        return kept.get(id) ?? null;
      }),
    change: (id, next) =>
      inTurn(async () => {
        const isRead = await readAgain();
        const value = next(kept.get(id) ?? null);
        put(id, value);
        waiting.set(id, value);
        if (!isRead) return value;
        try {
          await keyValueStore.set(name, JSON.stringify(Object.fromEntries(kept)));
          waiting.clear();
        } catch {
          // It waits for the next change.
        }
        return value;
      }),
  };
}
