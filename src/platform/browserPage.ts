/** The page that the web app runs in. */
export interface BrowserPage {
  /** The whole address, with query and fragment. */
  address(): string;
  /** What the app has saved in the current history entry. It survives a reload. */
  note(): unknown;
  /** Changes the address of the current history entry. Its note stays unless you pass a new one. */
  replaceAddress(address: string, note?: object): void;
  /** Adds a history entry. It copies the current entry's note unless you pass a new one. */
  pushAddress(address: string, note?: object): void;
  announce(eventName: string): void;
  /** Returns the function that stops listening. */
  listen(eventName: string, listener: () => void): () => void;
  /**
   * Call this when a window opens over the page: the browser's back button then closes it instead of leaving the page.
   * Call the returned function once it is closed.
   */
  addLayer(close: () => void): () => void;
  setTitle(title: string): void;
  /** Sets the language in which screen readers speak the page. */
  setLanguage(language: 'en' | 'sw'): void;
}

/** Null in the phone app, which isn't in a browser page. */
export function getBrowserPage(): BrowserPage | null {
  return null;
}
