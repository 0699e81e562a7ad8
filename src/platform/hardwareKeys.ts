/** Phones send key presses only to text fields. */
export function registerHardwareKeyHandler(_listener: (key: string) => boolean): () => void {
  return () => {};
}
