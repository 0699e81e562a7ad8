/** The page that the web app runs in: its address, its history and its own events. */
export interface BrowserPage {
  /** The whole address, query and fragment included. */
  address(): string;
  /** Puts another address into the current history entry; the entry's state stays. */
  replaceAddress(address: string): void;
  /** Adds a history entry; the state of the current one is carried over. */
  pushAddress(address: string): void;
  announce(eventName: string): void;
  /** Listens for an event of the window and returns the function that stops listening. */
  listen(eventName: string, listener: () => void): () => void;
}

/** A phone app has no page around it. */
export function browserPage(): BrowserPage | null {
  return null;
}
