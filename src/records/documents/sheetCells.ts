import { groupedNumber } from '@/core/money/groupedMoney';
import { type Currency, currenciesIn, currencyPlacesIn } from '@/core/money/namedCurrency';

import type { SheetCell } from './workbookRows';

export type Cell = SheetCell | undefined;

/** Above their table, sheets have no more rows than these. */
export const HEADER_ROWS = 25;

export function cellText(cell: Cell): string {
  return String(cell ?? '').trim();
}

/** A heading in the form in which headings are compared: "Truck Reg. No" is "truck reg no". */
export function normalizeHeader(cell: Cell): string {
  return cellText(cell)
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/** A heading without the currency that it names: "Amount (TZS)" and "Amount in kwacha" are an "amount". */
export function headingWords(cell: Cell): string {
  const text = cellText(cell);
  const words = currencyPlacesIn(text).reduceRight(
    (left, { from, to }) => `${left.slice(0, from).replace(/\bin\W*$/i, ' ')} ${left.slice(to)}`,
    text,
  );
  return normalizeHeader(words);
}

/** The one currency that a cell or a heading names. */
export function currencyIn(text: string): Currency | null {
  const [currency, another] = currenciesIn(text);
  return currency && !another ? currency : null;
}

/** Blanks join digits only in groups of three. */
const NUMBER = /\d[\d.,]*(?: \d{3}(?!\d)[\d.,]*)*/;
const UNITS: readonly (readonly [RegExp, number])[] = [
  [/^\s?(?:k|elfu)\b/i, 1e3],
  [/^\s?laki\b/i, 1e5],
  [/^\s?m(?:n|il\w*)?\b/i, 1e6],
];

/**
 * The amount of a cell as offices write it, with its cents: "Tsh. 250,000/-", "1.250.000,50", "250k". Below 0 for
 * "(250,000)" and "250,000-"; 0 for what is none.
 */
export function cellAmount(cell: Cell): number {
  if (typeof cell === 'number') return cell;
  const text = cellText(cell);
  const found = NUMBER.exec(text);
  if (!found) return 0;
  const [before, behind] = [text.slice(0, found.index), text.slice(found.index + found[0].length)];
  const digits = found[0].replaceAll(' ', '').replace(/[.,]+$/, '');
  // Spreadsheets may keep more than cents: "2500.125".
  const number = groupedNumber(digits) || Number(digits);
  const amount = number * (UNITS.find(([unit]) => unit.test(behind))?.[1] ?? 1);
  if (!Number.isFinite(amount)) return 0;
  return /[-–−(]\W*$/.test(before) || /^\s?-/.test(behind) ? -amount : amount;
}

/** How many: a point stands before parts of a litre, and not for thousands. */
export function cellQuantity(cell: Cell): number {
  const text = cellText(cell);
  return /^\d+\.\d+$/.test(text) ? Number(text) : cellAmount(cell);
}

const SUM =
  /^(?:(?:grand|sub|page|net|overall)\W*)?(?:totals?|jumla|jml)(?:\W+(?:kuu|ndogo|ya .*|of .*|for .*|amount|tzs|tshs?|usd|(?:with |incl\w* )?vat|incl\w*))*\W*$/i;

/** "-" and "nil" stand where there is nothing. */
export function isNothing(cell: Cell): boolean {
  return /^(?:[\s–—-]*|nil|n\/?a)$/i.test(cellText(cell));
}

/** An amount, or the place for one. */
export function isAmountOrEmpty(cell: Cell): boolean {
  return cellAmount(cell) !== 0 || /^[\s0.,–—-]*$/.test(cellText(cell));
}

/** "Grand total", "Jumla ndogo": the row sums up others. "Total Energies" is a supplier. */
export function saysSum(cell: Cell): boolean {
  return SUM.test(cellText(cell));
}

/** "Amount due", "Total payable": below what it sums up, it is no cost of its own. */
export function saysOwed(cell: Cell): boolean {
  return /^(?:(?:total|invoice|net) )*(?:amount |balance |total )?(?:due|payable)$/.test(headingWords(cell));
}
