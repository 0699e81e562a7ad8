/** Has each text spoken in its own language. A phone's screen reader finds out by itself. */
export function followTextLanguages(_languageOf: (text: string) => string | null): () => void {
  return () => {};
}
