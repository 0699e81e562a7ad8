import type { BrowserPage } from './browserPage';

const page: BrowserPage = {
  address: () => window.location.href,
  note: () => window.history.state,
  replaceAddress: (address, note) => window.history.replaceState(note ?? window.history.state ?? {}, '', address),
  pushAddress: (address, note) => window.history.pushState(note ?? window.history.state ?? {}, '', address),
  announce: (eventName) => {
    window.dispatchEvent(new Event(eventName));
  },
  listen: (eventName, listener) => {
    window.addEventListener(eventName, listener);
    return () => window.removeEventListener(eventName, listener);
  },
};

export function browserPage(): BrowserPage | null {
  return typeof window === 'undefined' || typeof document === 'undefined' ? null : page;
}
