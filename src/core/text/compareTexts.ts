// Creating a collator takes milliseconds, so each one is created on first use and then reused.
let order: Intl.Collator | undefined;
let letters: Intl.Collator | undefined;

/** Compares texts in the order of the device's language. */
export function compareTexts(a: string, b: string): number {
  order ??= new Intl.Collator();
  return order.compare(a, b);
}

/** Like `compareTexts`, but ignores capitals and accents. */
export function compareIgnoringCase(a: string, b: string): number {
  letters ??= new Intl.Collator(undefined, { sensitivity: 'base' });
  return letters.compare(a, b);
}
