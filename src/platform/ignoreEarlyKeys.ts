/** Ignores these keys in a window that has just opened: they were meant for the page below. Phones don't need this. */
export function ignoreEarlyKeys(_keys: readonly string[], _isNew: () => boolean): () => void {
  return () => {};
}
