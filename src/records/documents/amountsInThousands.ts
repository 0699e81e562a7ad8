import type { ExpenseTableLine } from './expenseTables';
import { type Cell, cellText } from './sheetCells';

const SAYS_THOUSANDS = /['’‘]000s?\b|\(0{3}'?s?\)|\b(?:000s|thousands|maelfu)\b|\b(?:tzs|tshs?) 000\b|[x×] ?1,?000\b/i;
/** No cost is 100 million shillings, so a higher amount can't be in thousands. */
const MOST_THOUSANDS = 100_000;

/** True for headings such as "Amount (TZS '000)". */
export function hasAmountsInThousands(cells: readonly Cell[]): boolean {
  return cells.some((cell) => SAYS_THOUSANDS.test(cellText(cell)));
}

/** The unit price stays if it already fits the converted total. */
export function convertThousandsToShillings(line: ExpenseTableLine): ExpenseTableLine {
  const { qty, unitPrice, total, totalBelow } = line;
  if (Math.abs(total) >= MOST_THOUSANDS) return { ...line, doubt: line.doubt ?? 'too small' };
  const isPriceWhole = Math.abs(qty * unitPrice - total * 1000) <= Math.abs(total) * 10;
  return {
    ...line,
    unitPrice: isPriceWhole ? unitPrice : unitPrice * 1000,
    total: total * 1000,
    ...(totalBelow && { totalBelow: { stated: totalBelow.stated * 1000, read: totalBelow.read * 1000 } }),
  };
}
