/*
 * Works out which amount column of a ledger holds the invoices and which the payments.
 * findLedgerSides tries pairs of amount columns from left to right and passes over a pair if one
 * line fills both. For the rest, paidSide looks at the headings, then at words in the lines, then
 * at numbers that come back on the other side. The first pair it can decide is returned as column
 * indexes; null means that none could be.
 */
import { findAmountColumns } from '@/records/documents/figureColumns';
import {
  type Cell,
  cellText,
  findOnlyCurrency,
  isTotalLabel,
  normalizeHeader,
  removeCurrencyFromHeading,
} from '@/records/documents/sheetCells';
import { readCellFigure } from '@/records/statements/printedFigure';
import { PAYMENT_TABLE_WORDS } from './customerStatementLines';
import { isPaidHeading } from './statementPayments';

type Row = readonly Cell[];

/** The columns of a ledger with invoices in one and payments in the other. No line has both. */
export interface LedgerSides {
  readonly invoices: number;
  readonly payments: number;
}

const SHORT = /\b(?:pay|pmt|pymt|eft|tt|rtgs|rct|rcpt)\b/i;
const LEAST_LINES = 2;

/**
 * Drops the sign. A cell without a figure also gives 0, so "> 0" asks whether the column is filled
 * on that row.
 */
export const absoluteAmountAt = (row: Row, at: number) => readCellFigure(row[at])?.size ?? 0;

/** "USD" and "TZS" are invoices in two currencies, not invoices and payments. */
const ofCurrency = (heading: Cell) =>
  findOnlyCurrency(cellText(heading)) !== null && removeCurrencyFromHeading(heading) === '';

/**
 * Finds the column with the payments: by its heading, by words in its lines, or because its lines settle earlier ones.
 */
function paidSide(
  pair: readonly [number, number],
  headings: Row,
  lines: readonly Row[],
  numberIn: (row: Row) => string,
) {
  const headed = pair.filter((at) => isPaidHeading(headings[at]));
  if (headed.length === 1) return headed[0];
  const saysPaid = (row: Row) =>
    row.some((cell) => PAYMENT_TABLE_WORDS.test(cellText(cell)) || SHORT.test(cellText(cell)));
  // The share of each column's own lines that speak of payment: 3 of 4 against 0 of 5 makes the
  // first column the payments. The caller has checked that both columns are used, so neither share
  // divides by zero.
  const [first, second] = pair.map((at) => {
    const own = lines.filter((row) => absoluteAmountAt(row, at) > 0);
    return own.filter(saysPaid).length / own.length;
  });
  if (first !== second) return (first ?? 0) > (second ?? 0) ? pair[0] : pair[1];
  const sideOf = (row: Row) => pair.find((at) => absoluteAmountAt(row, at) > 0);
  const firstSides = new Map<string, number | undefined>();
  // Needs the lines in order of time: if HC-0368 stands in column 2 and later in column 3, the
  // later line settles the first. Only the first side of a number is kept, and lines without a
  // number never settle.
  const settling = lines.filter((row) => {
    const number = numberIn(row);
    const first = firstSides.get(number);
    if (number !== '' && !firstSides.has(number)) firstSides.set(number, sideOf(row));
    return first !== undefined && first !== sideOf(row);
  });
  // Settling lines on both sides contradict each other, so neither column is chosen.
  const sides = new Set(settling.map(sideOf));
  return sides.size === 1 ? [...sides][0] : undefined;
}

export function findLedgerSides(
  headings: Row,
  below: readonly Row[],
  numberIn: (row: Row) => string,
): LedgerSides | null {
  const columns = findAmountColumns(headings, below).filter(
    (at) => !/\b(?:balance|bal|salio)\b/.test(normalizeHeader(headings[at])),
  );
  // A total row fills both columns and would rule out a true pair.
  const lines = below.filter((row) => !row.some(isTotalLabel));
  for (const [place, one] of columns.entries()) {
    for (const other of columns.slice(place + 1)) {
      if (ofCurrency(headings[one]) && ofCurrency(headings[other])) continue;
      const filled = lines.filter((row) => absoluteAmountAt(row, one) > 0 || absoluteAmountAt(row, other) > 0);
      const onBoth = filled.filter((row) => absoluteAmountAt(row, one) > 0 && absoluteAmountAt(row, other) > 0);
      const areUsed = [one, other].every((at) => filled.some((row) => absoluteAmountAt(row, at) > 0));
      if (!areUsed || onBoth.length > 0 || filled.length < LEAST_LINES) continue;
      const payments = paidSide([one, other], headings, filled, numberIn);
      if (payments !== undefined) return { payments, invoices: payments === one ? other : one };
    }
  }
  return null;
}
