/** Chat texts, command phrases and names are compared in this form. */
export function normalizeAssistantText(text: string | null | undefined): string {
  return (text ?? '').trim().toLowerCase().replace(/\s+/g, ' ');
}

/** The words and numbers in a text, for finding names in it. */
export function splitIntoNameWords(text: string): readonly string[] {
  return text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
}
