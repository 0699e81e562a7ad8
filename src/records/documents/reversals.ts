const REVERSAL = /\b(?:revers\w*|cancel\w*|void|imefutwa|imebatilishwa|imerudishwa)\b/i;

interface Dated {
  readonly day: string;
  readonly plate: string;
  readonly qty: number;
  /** Below 0 for a credit. */
  readonly total: number;
  readonly words: string;
}

/**
 * The places of costs that a credit takes back: truck, day, litres and amount are the same. "Paid for T 123 ABC" takes
 * back no fill.
 */
export function findReversed(lines: readonly Dated[]): ReadonlySet<number> {
  const reversed = new Set<number>();
  for (const credit of lines) {
    const litres = Math.abs(credit.qty);
    if (credit.total >= 0 || !credit.plate || (litres <= 1 && !REVERSAL.test(credit.words))) continue;
    const at = lines.findIndex(
      ({ plate, day, qty, total }, position) =>
        !reversed.has(position) &&
        Math.abs(total + credit.total) < 1 &&
        day === credit.day &&
        plate === credit.plate &&
        (litres <= 1 || litres === qty),
    );
    if (at >= 0) reversed.add(at);
  }
  return reversed;
}
