import { addHistoryLayer, pushHistoryEntry, replaceHistoryEntry } from './browserHistory';
import type { BrowserPage } from './browserPage';

const page: BrowserPage = {
  address: () => window.location.href,
  note: () => window.history.state,
  replaceAddress: replaceHistoryEntry,
  pushAddress: pushHistoryEntry,
  announce: (eventName) => {
    window.dispatchEvent(new Event(eventName));
  },
  listen: (eventName, listener) => {
    window.addEventListener(eventName, listener);
    return () => window.removeEventListener(eventName, listener);
  },
  setTitle(title) {
    document.title = title;
  },
  setLanguage(language) {
    document.documentElement.lang = language;
  },
  addLayer: addHistoryLayer,
};

export function getBrowserPage(): BrowserPage | null {
  return typeof window === 'undefined' || typeof document === 'undefined' ? null : page;
}
