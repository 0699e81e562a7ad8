/** A long text with an ellipsis in place of its end: of "most" characters it keeps all but three. */
export function cutText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 3)}…` : text;
}

/** A text of at most so many characters, the ellipsis included. */
export function shortenedText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 1)}…` : text;
}
