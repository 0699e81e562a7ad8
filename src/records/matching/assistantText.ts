/** The one normal form in which chat texts, command phrases and names are compared. */
export function normalizeAssistantText(text: string | null | undefined): string {
  return (text ?? '').trim().toLowerCase().replace(/\s+/g, ' ');
}
