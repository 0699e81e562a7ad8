/** Functions to call when something happens, in the order in which they were added. */
export interface Listeners<News extends readonly unknown[]> {
  readonly size: number;
  /** Returns the function that removes the listener. */
  add(listener: (...news: News) => void): () => void;
  tell(...news: News): void;
}

export function createListeners<News extends readonly unknown[] = []>(): Listeners<News> {
  const listeners = new Set<(...news: News) => void>();
  return {
    get size() {
      return listeners.size;
    },
    add(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    tell(...news) {
      // Uses a copy, because a call may add or remove listeners.
      for (const listener of [...listeners]) listener(...news);
    },
  };
}
