const REVERSAL =
  /\b(?:revers\w*|cancel\w*|void|returned|refund\w*|cn|credit (?:note|memo)|imefutwa|imebatilishwa|imerudishwa)\b/i;

interface Dated {
  readonly day: string;
  readonly plate: string;
  readonly qty: number;
  /** Negative for a credit. */
  readonly total: number;
  readonly words: string;
  /** For example "CN 3 Reversal of INV 3". */
  readonly document?: string;
}

/**
 * Truck, litres and amount must be the same, and the date too unless the credit is called a reversal. "Paid for T 123
 * ABC" reverses no cost.
 */
export function findReversedCosts(lines: readonly Dated[]): ReadonlySet<number> {
  const reversed = new Set<number>();
  for (const credit of lines) {
    const litres = Math.abs(credit.qty);
    if (credit.total >= 0 || !credit.plate) continue;
    const isCalledSo = REVERSAL.test(`${credit.words} ${credit.document}`);
    const isTakenBack = ({ plate, qty, total, words }: Dated, position: number) =>
      !reversed.has(position) &&
      Math.abs(total + credit.total) < 1 &&
      plate === credit.plate &&
      (litres > 1 ? litres === qty : isCalledSo || (words.trim() !== '' && words === credit.words));
    const sameDay = lines.findIndex((line, position) => line.day === credit.day && isTakenBack(line, position));
    const before = isCalledSo
      ? lines.findLastIndex((line, position) => line.day < credit.day && isTakenBack(line, position))
      : -1;
    const at = sameDay >= 0 ? sameDay : before;
    if (at >= 0) reversed.add(at);
  }
  return reversed;
}
