import type { KeyValueStore } from '../../src/platform/keyValueStore';

/** The texts of the device, open to tests. */
export const storedTexts = new Map<string, string>();

export function createTextStore(): KeyValueStore {
  return {
    get: async (key) => storedTexts.get(key) ?? null,
    set: async (key, value) => {
      storedTexts.set(key, value);
    },
    remove: async (key) => {
      storedTexts.delete(key);
    },
    keys: async () => [...storedTexts.keys()],
    removeMany: async (keys) => {
      for (const key of keys) storedTexts.delete(key);
    },
  };
}

export const keyValueStore = createTextStore();
