import type { BrowserPage } from './browserPage';

const page: BrowserPage = {
  address: () => window.location.href,
  replaceAddress: (address) => window.history.replaceState(window.history.state ?? {}, '', address),
  pushAddress: (address) => window.history.pushState(window.history.state ?? {}, '', address),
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
