/** Cuts a text that is longer than `maxLength` to `most - 3` characters and an ellipsis. */
export function cutText(text: string, maxLength: number): string {
  return text.length > maxLength ? `${text.slice(0, maxLength - 3)}…` : text;
}

/** Shortens a text to at most `maxLength` characters, including the ellipsis. */
export function truncateText(text: string, maxLength: number): string {
  return text.length > maxLength ? `${text.slice(0, maxLength - 1)}…` : text;
}
