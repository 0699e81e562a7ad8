import { createTurns } from '@/core/actions/turns';
import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

/** Small facts by id that outlive the app, together in one text of the device. */
export interface KeptEntries<Value> {
  get(id: string): Promise<Value | null>;
  /** By their ids. */
  all(): Promise<ReadonlyMap<string, Value>>;
  /** Puts what `next` makes of the entry in its place; null removes it. */
  change<Next extends Value | null>(id: string, next: (kept: Value | null) => Next): Promise<Next>;
}

/**
 * The text is read anew each time and changed in one go, since another tab may change it too. While it can't be read
 * nothing is written, or the entries in it would be lost: changes wait in memory, where they count already. `read`
 * gives null for what is no entry.
 */
export function createKeptEntries<Value>(name: string, read: (stored: unknown) => Value | null): KeptEntries<Value> {
  const inTurn = createTurns();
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
        // What was known last still holds.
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
            make();
            return JSON.stringify(Object.fromEntries(kept));
          });
          waiting.clear();
        } catch {
          // It waits for the next change.
          waiting.set(id, make());
        }
        return make();
      }),
  };
}
