/** The page that the web app runs in: its address, its history and its own events. */
export interface BrowserPage {
  /** The whole address, query and fragment included. */
  address(): string;
  /** What was noted with the current history entry. It outlives a reload. */
  note(): unknown;
  /** Puts another address into the current history entry; its note stays unless there is a new one. */
  replaceAddress(address: string, note?: object): void;
  /** Adds a history entry; the note of the current one is carried over unless there is a new one. */
  pushAddress(address: string, note?: object): void;
  announce(eventName: string): void;
  /** Listens for an event of the window and returns the function that stops listening. */
  listen(eventName: string, listener: () => void): () => void;
  /**
   * Something lies over the page from now on: the browser's back button closes it in place of leaving. Gives back
   * what to call when it was closed otherwise.
   */
  addLayer(close: () => void): () => void;
  /** On the browser's tab. */
  setTitle(title: string): void;
  /** In which screen readers speak the page. */
  setLanguage(language: 'en' | 'sw'): void;
}

/** A phone app has no page around it. */
export function browserPage(): BrowserPage | null {
  return null;
}
