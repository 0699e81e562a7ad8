import { type Currency, findCurrencies, findCurrencyMentions } from '@/core/money/currencyMentions';
import { parseGroupedNumber } from '@/core/money/groupedMoney';

import type { SheetCell } from './workbookRows';

export type Cell = SheetCell | undefined;

/** The headings of a table are within this number of rows from the top of the sheet. */
export const HEADER_ROWS = 25;

export function cellText(cell: Cell): string {
  return String(cell ?? '').trim();
}

/** "Truck Reg. No" becomes "truck reg no". */
export function normalizeHeader(cell: Cell): string {
  return cellText(cell)
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/** "Amount (TZS)" and "Amount in kwacha" become "amount". */
export function removeCurrencyFromHeading(cell: Cell): string {
  const text = cellText(cell);
  const words = findCurrencyMentions(text).reduceRight(
    (left, { from, to }) => `${left.slice(0, from).replace(/\bin\W*$/i, ' ')} ${left.slice(to)}`,
    text,
  );
  return normalizeHeader(words);
}

/** Null if there is no currency, or more than one. */
export function findOnlyCurrency(text: string): Currency | null {
  const [currency, another] = findCurrencies(text);
  return currency && !another ? currency : null;
}

/** Spaces join digits only in groups of three. */
const NUMBER = /\d[\d.,]*(?: \d{3}(?!\d)[\d.,]*)*/;
const UNITS: readonly (readonly [RegExp, number])[] = [
  [/^\s?(?:k|elfu)\b/i, 1e3],
  [/^\s?laki\b/i, 1e5],
  [/^\s?m(?:n|il\w*)?\b/i, 1e6],
];

/**
 * Reads an amount in any usual form, such as "Tsh. 250,000/-", "1.250.000,50" or "250k". Negative for "(250,000)" and
 * "250,000-". 0 if there is no amount.
 */
export function cellAmount(cell: Cell): number {
  if (typeof cell === 'number') return cell;
  const text = cellText(cell);
  const found = NUMBER.exec(text);
  if (!found) return 0;
  const [before, behind] = [text.slice(0, found.index), text.slice(found.index + found[0].length)];
  const digits = found[0].replaceAll(' ', '').replace(/[.,]+$/, '');
  // Workbooks may store more than two decimals, as in "2500.125".
  const number = parseGroupedNumber(digits) || Number(digits);
  const amount = number * (UNITS.find(([unit]) => unit.test(behind))?.[1] ?? 1);
  if (!Number.isFinite(amount)) return 0;
  return /[-–−(]\W*$/.test(before) || /^\s?-/.test(behind) ? -amount : amount;
}

/** The point is always a decimal point, never a separator of thousands. */
export function cellQuantity(cell: Cell): number {
  const text = cellText(cell);
  return /^\d+\.\d+$/.test(text) ? Number(text) : cellAmount(cell);
}

const SUM =
  /^(?:(?:grand|sub|page|net|overall)\W*)?(?:totals?|jumla|jml)(?:\W+(?:kuu|ndogo|amount|tzs|tshs?|usd|(?:with )?vat|incl\w*))*(?:\W+(?:ya|of|for) .*)?\W*$/i;

/** Also true for "-" and "nil". */
export function isEmptyCell(cell: Cell): boolean {
  return /^(?:[\s–—-]*|nil|n\/?a)$/i.test(cellText(cell));
}

export function isAmountOrEmpty(cell: Cell): boolean {
  return cellAmount(cell) !== 0 || /^[\s0.,–—-]*$/.test(cellText(cell));
}

/** True if the row is a sum, as in "Grand total" or "Jumla ndogo" (subtotal). "Total Energies" is a supplier. */
export function isTotalLabel(cell: Cell): boolean {
  return SUM.test(cellText(cell));
}

/** True for "Amount due" or "Total payable". Such a row sums up the lines above it and isn't a cost. */
export function isAmountDueLabel(cell: Cell): boolean {
  return /^(?:(?:total|invoice|net) )*(?:amount |balance |total )?(?:due|payable)$/.test(
    removeCurrencyFromHeading(cell),
  );
}
