import type { TabSessionStore } from '../../src/platform/tabSessionStore';

let store: TabSessionStore | null = null;

/** The default is null, which means a phone. For a browser, pass a store. */
export function setTabSessionStore(next: TabSessionStore | null): void {
  store = next;
}

export function mapTabSessionStore(texts = new Map<string, string>()): TabSessionStore {
  return {
    get: (key) => texts.get(key) ?? null,
    set: (key, value) => {
      texts.set(key, value);
    },
    remove: (key) => {
      texts.delete(key);
    },
  };
}

export function getTabSessionStore(): TabSessionStore | null {
  return store;
}
