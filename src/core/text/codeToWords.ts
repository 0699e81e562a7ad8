export function capitalize(words: string): string {
  return words.charAt(0).toUpperCase() + words.slice(1);
}

/** Turns a code from the server into words: "delivery_note_pod" becomes "delivery note pod". */
export function codeToWords(code: string): string {
  return code.replaceAll('_', ' ').trim();
}
