const REVERSAL =
  /\b(?:revers\w*|cancel\w*|void|returned|refund\w*|cn|credit (?:note|memo)|imefutwa|imebatilishwa|imerudishwa)\b/i;

interface Dated {
  readonly day: string;
  readonly plate: string;
  readonly qty: number;
  /** Below 0 for a credit. */
  readonly total: number;
  readonly words: string;
  /** "CN 3 Reversal of INV 3" */
  readonly document?: string;
}

/**
 * The places of costs that a credit takes back: truck, day, litres and amount are the same. "Paid for T 123 ABC" takes
 * back no fill. One that is called a reversal may come days later.
 */
function findReversed(lines: readonly Dated[]): ReadonlySet<number> {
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

/** A part of a fill that a credit takes back: "CN 0087, -20 L". */
export type TakenBack = { readonly qty: number; readonly total: number };

/** The places of fills of which a credit takes back some litres, at the price of that fill: the last one before it. */
function findLowered(lines: readonly Dated[], credits: readonly Dated[]): ReadonlyMap<number, TakenBack> {
  const lowered = new Map<number, TakenBack>();
  for (const { total, qty, plate, day } of credits) {
    const takenBack = { qty: Math.abs(qty), total: -total };
    if (takenBack.qty <= 1 || !plate) continue;
    const price = takenBack.total / takenBack.qty;
    const at = lines.findLastIndex(
      (line, position) =>
        !lowered.has(position) &&
        line.plate === plate &&
        line.day <= day &&
        line.qty > takenBack.qty &&
        Math.abs(line.total / line.qty - price) < 1,
    );
    if (at >= 0) lowered.set(at, takenBack);
  }
  return lowered;
}

interface CreditNotes {
  readonly reversed: ReadonlySet<number>;
  readonly lowered: ReadonlyMap<number, TakenBack>;
  /** Does a credit of so much take back costs of the same file, or a part of one? Any other is money that came back. */
  readonly areOfCosts: (total: number) => boolean;
}

/** What a file itself takes back of its costs, by their places. */
export function readCreditNotes(lines: readonly Dated[]): CreditNotes {
  const reversed = findReversed(lines);
  const isOf = (size: number, total: number) => Math.abs(size + total) < 1;
  const isOfWhole = (total: number) => [...reversed].some((at) => isOf(lines[at]?.total ?? 0, total));
  const lowered = findLowered(
    lines,
    lines.filter(({ total }) => total < 0 && !isOfWhole(total)),
  );
  const isOfPart = (total: number) => [...lowered.values()].some((part) => isOf(part.total, total));
  return { reversed, lowered, areOfCosts: (total) => isOfWhole(total) || isOfPart(total) };
}
