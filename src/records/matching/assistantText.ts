/** The one normal form in which chat texts, command phrases and names are compared. */
export function normalizeAssistantText(text: string | null | undefined): string {
  return (text ?? '').trim().toLowerCase().replace(/\s+/g, ' ');
}

/** The words and numbers of a text, as names are looked for in it. */
export function wordsOf(text: string): readonly string[] {
  return text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
}
