/** A text of at most so many characters, the ellipsis included. */
export function shortenedText(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 1)}…` : text;
}

/** Such as "Truck: T 123 ABC"; nothing without a value. */
export function labelled(label: string, value: string): string {
  return value && `${label}: ${value}`;
}
