const order = new Intl.Collator();

/** The order in which the device's language sorts texts, without a new comparer for each pair. */
export function compareTexts(a: string, b: string): number {
  return order.compare(a, b);
}

const letters = new Intl.Collator(undefined, { sensitivity: 'base' });

/** The same order without regard to capitals and accents. */
export function compareLetters(a: string, b: string): number {
  return letters.compare(a, b);
}
