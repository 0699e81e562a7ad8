import type { BrowserPage } from './browserPage';

/** Windows that lie over the page, the topmost last. Each was opened with a history entry of its own. */
let layers: (() => void)[] = [];
/** History entries of windows that were closed otherwise than by the browser's back button: the next steps use them up. */
let spentEntries = 0;

const page: BrowserPage = {
  address: () => window.location.href,
  note: () => window.history.state,
  replaceAddress: (address, note) => window.history.replaceState(note ?? window.history.state ?? {}, '', address),
  pushAddress(address, note) {
    if (spentEntries > 0) {
      spentEntries -= 1;
      page.replaceAddress(address, note);
      return;
    }
    window.history.pushState(note ?? window.history.state ?? {}, '', address);
  },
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
  addLayer(close) {
    page.pushAddress(page.address());
    layers.push(close);
    return () => {
      if (!layers.includes(close)) return;
      layers = layers.filter((layer) => layer !== close);
      spentEntries += 1;
    };
  },
};

if (typeof window !== 'undefined') {
  // Registered before anybody else: a step back that closes a window is no news to them.
  window.addEventListener('popstate', (event) => {
    const top = layers.pop();
    if (top) {
      event.stopImmediatePropagation();
      top();
      return;
    }
    if (spentEntries === 0) return;
    event.stopImmediatePropagation();
    const steps = spentEntries;
    spentEntries = 0;
    window.history.go(-steps);
  });
}

export function browserPage(): BrowserPage | null {
  return typeof window === 'undefined' || typeof document === 'undefined' ? null : page;
}
