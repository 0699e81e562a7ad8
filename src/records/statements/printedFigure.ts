import { type Cell, cellAmount, cellText } from '../documents/sheetCells';
import type { MoneyDirection } from './figureLine';

/** A number in a cell or a text, with the direction that its sign or a mark such as "DR" tells. */
export interface PrintedFigure {
  readonly size: number;
  readonly sign: MoneyDirection;
}

const MARK = /(?:^|[\d\s).])(dr?|cr?)\.?\s*$|^\s*(dr?|cr?)[.\s]*\d/i;
const CURRENCY = /\b(?:tzs|t?shs?|usd|us|kes|ugx|rwf|bif|mwk|mzn|cdf|zar|cny|aed|inr|eur|gbp|zmw)\b|[$€£]/gi;
/** Account and phone numbers, which begin with 0 or are very long, and dates such as "13-10-2026". */
const NO_AMOUNT = /^0\d|\d{13}|\d\s*[/:]\s*\d|^\d{1,2}([.-])\d{1,2}\1(?:20)?\d{2}$|^20\d{2}-\d{1,2}-\d{1,2}/;

/** Null if the cell contains anything but one amount. */
export function readCellFigure(cell: Cell): PrintedFigure | null {
  if (typeof cell === 'number') return { size: Math.abs(cell), sign: cell < 0 ? -1 : 0 };
  const text = cellText(cell);
  const [, behind, before] = MARK.exec(text) ?? [];
  const mark = (behind ?? before ?? '').toLowerCase();
  const digits = text
    .replace(CURRENCY, '')
    .replace(mark ? /[dc]r?\b\.?/i : '', '')
    .trim();
  if (!/\d/.test(digits) || /[a-z]/i.test(digits) || NO_AMOUNT.test(digits)) return null;
  const amount = cellAmount(digits);
  const written = amount < 0 ? -1 : /^\+|\+$/.test(digits) ? 1 : 0;
  const sign = mark ? (mark.startsWith('d') ? -1 : 1) : written;
  return { size: Math.abs(amount), sign };
}
