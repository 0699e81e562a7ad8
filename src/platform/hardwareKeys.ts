/** Phones send key presses only to text fields. */
export function onHardwareKey(_listener: (key: string) => boolean): () => void {
  return () => {};
}
