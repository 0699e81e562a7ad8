/**
 * Calls `listener` when the user wants to close a panel of the page. Browsers only: phones have a back button for this.
 */
export function watchPanelDismissal(_part: object | null, _listener: () => void): () => void {
  return () => {};
}
