/**
 * Lets these keys work in a window only when they went down in it, after its first moments. Phones hand key presses to
 * text fields only.
 */
export function onlyMeantKeys(_keys: readonly string[], _isNew: () => boolean): () => void {
  return () => {};
}
