import { amountColumns, runningColumns } from '@/records/documents/columns/figureColumns';
import { type Cell, cellText, currencyIn, headingWords, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { printedFigure } from '@/records/statements/printedFigure';
import { PAYMENTS } from './customerStatementLines';
import { areAccounts, isPaidHeading } from './settledColumns';

type Row = readonly Cell[];

/**
 * In a ledger, invoices stand in one column and what was paid in another: no line has both. Where "Paid" stands beside any
 * amount of its invoice, in whichever currency, the list is none.
 */
export interface LedgerSides {
  readonly invoices: number;
  readonly payments: number;
}

/** "PV 55" is a payment voucher. */
const SHORT = /\b(?:pay|pmt|pymt|eft|tt|rtgs|rct|rcpt|b?pv|chq)\b/i;
const LEAST_LINES = 2;

export const sizeAt = (row: Row, at: number) => printedFigure(row[at])?.size ?? 0;

/** Also "Balance c/f", beside what both sides come to. */
export const sumsUp = (row: Row) => row.some((cell) => isBalanceLabel(cellText(cell)));

/** "USD" and "TZS" beside each other are invoices in two currencies. */
const ofCurrency = (heading: Cell) => currencyIn(cellText(heading)) !== null && headingWords(heading) === '';

/**
 * Which of the two holds what was paid: the other one has our invoices on their own days. Where the books don't tell, its
 * heading does, or the words of its lines.
 */
function paidSide(
  pair: readonly [number, number],
  headings: Row,
  lines: readonly Row[],
  isBilled: (row: Row) => boolean,
) {
  const [one = 0, other = 0] = pair.map((at) => lines.filter((row) => isBilled(row) && sizeAt(row, at) > 0).length);
  if (one !== other) return one < other ? pair[0] : pair[1];
  const headed = pair.filter((at) => isPaidHeading(headings[at]));
  if (headed.length === 1) return headed[0];
  const saysPaid = (row: Row) => row.some((cell) => PAYMENTS.test(cellText(cell)) || SHORT.test(cellText(cell)));
  const [first, second] = pair.map((at) => {
    const own = lines.filter((row) => sizeAt(row, at) > 0);
    return own.filter(saysPaid).length / own.length;
  });
  return first === second ? undefined : (first ?? 0) > (second ?? 0) ? pair[0] : pair[1];
}

/** "Closing", below the lines: what each side comes to */
function comesToBoth(row: Row, lines: readonly Row[], sides: readonly number[]): boolean {
  const above = lines.slice(0, lines.indexOf(row));
  const total = (at: number) => above.reduce((sum, each) => sum + sizeAt(each, at), 0);
  return sides.every((at) => sizeAt(row, at) > 0 && Math.abs(total(at) - sizeAt(row, at)) < 1);
}

export function ledgerSides(headings: Row, below: readonly Row[], isBilled: (row: Row) => boolean): LedgerSides | null {
  const lines = below.filter((row) => !sumsUp(row));
  const columns = amountColumns(headings, below).filter(
    (at) => !/\b(?:balance|bal|salio)\b/.test(normalizeHeader(headings[at])) && !areAccounts(lines, at),
  );
  const running = runningColumns(columns, lines);
  const isAlone = (row: Row, place: number) =>
    columns.every((at) => at === place || running.includes(at) || sizeAt(row, at) === 0);
  for (const [place, one] of columns.entries()) {
    for (const other of columns.slice(place + 1)) {
      if (ofCurrency(headings[one]) && ofCurrency(headings[other])) continue;
      const filled = lines.filter(
        (row) => (sizeAt(row, one) > 0 || sizeAt(row, other) > 0) && !comesToBoth(row, lines, [one, other]),
      );
      const onBoth = filled.filter((row) => sizeAt(row, one) > 0 && sizeAt(row, other) > 0);
      const areUsed = [one, other].every((at) => filled.some((row) => sizeAt(row, at) > 0));
      if (!areUsed || onBoth.length > 0 || filled.length < LEAST_LINES) continue;
      const payments = paidSide([one, other], headings, filled, isBilled);
      const areAlone = (at: number) => filled.every((row) => sizeAt(row, at) === 0 || isAlone(row, at));
      if (payments !== undefined && areAlone(payments)) return { payments, invoices: payments === one ? other : one };
    }
  }
  return null;
}
