/** Those who follow something, told in the order in which they came. */
export interface Listeners<News extends readonly unknown[]> {
  readonly size: number;
  /** Returns the function that stops listening. */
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
      // A copy: some come or go while they are told.
      for (const listener of [...listeners]) listener(...news);
    },
  };
}
