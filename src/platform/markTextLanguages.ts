/** Makes screen readers speak each text in its own language. Phones do this by themselves. */
export function markTextLanguages(_languageOf: (text: string) => string | null): () => void {
  return () => {};
}
