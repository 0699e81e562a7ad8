import { createTaskQueue } from '@/core/actions/taskQueue';
import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

/** Small values by id that survive a restart. The device stores them in one text. */
export interface StoredEntries<Value> {
  get(id: string): Promise<Value | null>;
  all(): Promise<ReadonlyMap<string, Value>>;
  /** Replaces the entry with what `next` returns. Null deletes the entry. */
  change<Next extends Value | null>(id: string, next: (kept: Value | null) => Next): Promise<Next>;
}

/**
 * Each change loads the stored text again, since another tab may have changed it. If the text can't be loaded, nothing
 * is written, or the entries in it would be lost: the change stays in memory and is saved with the next one. `read`
 * returns null for an invalid entry. Such an entry stays in the text, because a newer version of the app may be open in
 * another tab.
 */
export function createStoredEntries<Value>(
  name: string,
  read: (stored: unknown) => Value | null,
): StoredEntries<Value> {
  const inTurn = createTaskQueue();
  let kept = new Map<string, Value>();
  const waiting = new Map<string, Value | null>();

  function take(text: string | null): void {
    kept = new Map();
    for (const [id, stored] of Object.entries(parseJsonRecord(text) ?? {})) put(id, read(stored));
    for (const [id, value] of waiting) put(id, value);
  }

  function put(id: string, value: Value | null): void {
    if (value === null) kept.delete(id);
    else kept.set(id, value);
  }

  const all = () =>
    inTurn(async () => {
      try {
        take(await keyValueStore.get(name));
      } catch {
        // Return the entries that were loaded last.
      }
      return kept;
    });

  return {
    get: async (id) => (await all()).get(id) ?? null,
    all,
    change: <Next extends Value | null>(id: string, next: (kept: Value | null) => Next) =>
      inTurn(async () => {
        let made: { readonly value: Next } | undefined;
        const make = () => {
          made ??= { value: next(kept.get(id) ?? null) };
          put(id, made.value);
          return made.value;
        };
        try {
          await keyValueStore.update(name, (text) => {
            take(text);
            const changed = [...waiting, [id, make()] as const].map(([each, value]) => [each, value ?? undefined]);
            return JSON.stringify({ ...parseJsonRecord(text), ...Object.fromEntries(changed) });
          });
          waiting.clear();
        } catch {
          // The next change saves this one as well.
          waiting.set(id, make());
        }
        return make();
      }),
  };
}
