/** Hears when the user is done with a part of the page. Phones have the back button for it, and the part its own. */
export function onDismissal(_part: object | null, _listener: () => void): () => void {
  return () => {};
}
