/** The other tabs of the same browser share this one's stores, but hear of changes only when told. A phone has none. */
export function tellOtherTabs(_news: string): void {}

/** Hears what the other tabs tell; returns the function that stops listening. */
export function onOtherTabs(_listener: (news: unknown) => void): () => void {
  return () => {};
}
