// Comparers take milliseconds to make: each comes with the first texts to compare, and serves all others.
let order: Intl.Collator | undefined;
let letters: Intl.Collator | undefined;

/** The order in which the device's language sorts texts. */
export function compareTexts(a: string, b: string): number {
  order ??= new Intl.Collator();
  return order.compare(a, b);
}

/** The same order without regard to capitals and accents. */
export function compareLetters(a: string, b: string): number {
  letters ??= new Intl.Collator(undefined, { sensitivity: 'base' });
  return letters.compare(a, b);
}
