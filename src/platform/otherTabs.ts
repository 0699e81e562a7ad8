/**
 * Sends a message to the browser's other tabs. They use the same stores, but don't notice changes by themselves. Phones
 * have no tabs.
 */
export function notifyOtherTabs(_news: string): void {}

export function watchOtherTabs(_listener: (news: unknown) => void): () => void {
  return () => {};
}
