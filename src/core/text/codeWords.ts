export function capitalized(words: string): string {
  return words.charAt(0).toUpperCase() + words.slice(1);
}

/** A code of the server as people read it: "delivery_note_pod" is "delivery note pod". */
export function codeWords(code: string): string {
  return code.replaceAll('_', ' ').trim();
}
