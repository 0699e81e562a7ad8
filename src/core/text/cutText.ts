/** Cuts a text that is longer than `most` to `most - 3` characters and an ellipsis. */
export function cutText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 3)}…` : text;
}

/** Shortens a text to at most `most` characters, including the ellipsis. */
export function truncateText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 1)}…` : text;
}
