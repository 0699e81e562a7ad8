import type { KeyValueStore } from '../../src/platform/keyValueStore';

/** The texts of the device, open to tests. */
export const storedTexts = new Map<string, string>();

export function createTextStore(texts: Map<string, string>): KeyValueStore {
  return {
    get: async (key) => texts.get(key) ?? null,
    set: async (key, value) => {
      texts.set(key, value);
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
