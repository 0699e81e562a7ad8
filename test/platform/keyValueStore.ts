import type { AtomicKeyValueStore, LongTextStore } from '../../src/platform/keyValueStore';

/** The texts saved on the device. Tests can read and change them. */
export const storedTexts = new Map<string, string>();

export function createTextStore(texts: Map<string, string>): AtomicKeyValueStore & LongTextStore {
  return {
    get: async (key) => texts.get(key) ?? null,
    open: async (key) => {
      const text = texts.get(key);
      return text === undefined ? null : { start: text.slice(0, 500_000), whole: async () => texts.get(key) ?? null };
    },
    set: async (key, value) => {
      texts.set(key, value);
    },
    update: async (key, next) => {
      texts.set(key, next(texts.get(key) ?? null));
    },
    remove: async (key) => {
      texts.delete(key);
    },
    keys: async () => [...texts.keys()],
    removeMany: async (keys) => {
      for (const key of keys) texts.delete(key);
    },
  };
}

export const keyValueStore = createTextStore(storedTexts);
