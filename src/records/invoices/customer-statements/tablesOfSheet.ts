import { type Cell, cellText, currencyIn, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { printedFigure } from '@/records/statements/printedFigure';
import { namesInvoices } from './customerStatementColumns';
import { PAYMENTS } from './customerStatementLines';

type Row = readonly Cell[];

interface TableOfSheet {
  /** Its title belongs to it. */
  readonly from: number;
  /** What its invoices were paid with stands below them, in a table with other headings. */
  readonly isOfPayments: boolean;
}

const textOf = (row: Row = []) => row.map(normalizeHeader).filter(Boolean).join(' ');
/** "Payments made", and not "Payment terms are 30 days" */
const LONGEST_TITLE = 3;
export const saysPayments = (row: Row) => PAYMENTS.test(textOf(row)) && textOf(row).split(' ').length <= LONGEST_TITLE;
const currencyAbove = (title: readonly Row[]) => currencyIn(title.flat().map(cellText).join(' '));
const hasFigure = (row: Row) => row.some((cell) => printedFigure(cell) !== null);

/** A table has headings or a currency of its own, and not only another account. Headings that only come again, as on each page, begin none. */
export function tablesOfSheet(rows: readonly Row[], firstHeadings: number): readonly TableOfSheet[] {
  const tables: TableOfSheet[] = [{ from: 0, isOfPayments: false }];
  let headings = textOf(rows[firstHeadings]);
  let currency = currencyAbove(rows.slice(0, Math.max(0, firstHeadings)));
  for (const [at, row] of rows.entries()) {
    const own = textOf(row);
    if (at <= firstHeadings || hasFigure(row) || !own || !(own === headings || namesInvoices(row))) continue;
    const from = rows.slice(0, at).findLastIndex(hasFigure) + 1;
    const title = rows.slice(from, at);
    const ownCurrency = currencyAbove(title);
    const isOwn = own !== headings || (ownCurrency !== null && ownCurrency !== currency);
    if (!isOwn || from <= Math.max(0, firstHeadings)) continue;
    tables.push({ from, isOfPayments: own !== headings && title.some(saysPayments) });
    headings = own;
    currency = ownCurrency;
  }
  return tables;
}
