import type { TabSessionStore } from './tabSessionStore';

/** Null if the browser blocks its session storage, as some privacy settings do. */
export function getTabSessionStore(): TabSessionStore | null {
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
