/** A long text with an ellipsis in place of its end. */
export function cutText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 3)}…` : text;
}
