import type { TabSessionStore } from './tabSessionStore';

/** Null where the browser keeps its session store closed, as some privacy settings do. */
export function tabSessionStore(): TabSessionStore | null {
  try {
    const store = window.sessionStorage;
    return {
      get: (key) => store.getItem(key),
      set: (key, value) => store.setItem(key, value),
      remove: (key) => store.removeItem(key),
    };
  } catch {
    return null;
  }
}
