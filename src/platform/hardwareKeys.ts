/** Phones hand key presses to text fields only. */
export function onHardwareKey(_listener: (key: string) => boolean): () => void {
  return () => {};
}
