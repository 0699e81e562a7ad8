import { readCellFigure } from '../statements/printedFigure';
import { readCellPlate } from '../trucks/plates';
import type { ExpenseColumns } from './expenseColumns';
import { looksLikeDate } from './figureColumns';
import { type Cell, cellText, isTotalLabel } from './sheetCells';
import { createDateReader } from './sheetDates';

type Row = readonly Cell[];

const LEAST_AMOUNT = 100;
const LEAST_LINES = 2;

const sizeOf = (cell: Cell) => readCellFigure(cell)?.size ?? 0;
const isText = (cell: Cell) => /[a-z]{3}/i.test(cellText(cell)) && !readCellFigure(cell);

/** A line has words, and an amount at the end. Sums don't show what the columns hold. */
function isLine(row: Row): boolean {
  const filled = row.filter((cell) => cellText(cell));
  return (
    !filled.some(isTotalLabel) && filled.length > 1 && sizeOf(filled.at(-1)) >= LEAST_AMOUNT && filled.some(isText)
  );
}

/** Finds the columns of a list without headings. `at` is the row above its first line. */
export function findColumnsWithoutHeadings(
  rows: readonly Row[],
): { readonly at: number; readonly columns: ExpenseColumns } | null {
  const lines = rows.filter(isLine);
  if (lines.length < LEAST_LINES) return null;
  const width = Math.max(...lines.map((row) => row.length));
  const share = (at: number, is: (cell: Cell) => boolean) => lines.filter((row) => is(row[at])).length / lines.length;
  const places = Array.from({ length: width }, (_, at) => at);
  const most = (is: (cell: Cell) => boolean, among = places) =>
    among.filter((at) => share(at, is) > 0.5).toSorted((a, b) => share(b, is) - share(a, is))[0];
  const total = places.findLast((at) => share(at, (cell) => sizeOf(cell) >= LEAST_AMOUNT) > 0.5);
  const readDay = createDateReader([]);
  // Also accepts dates without a year, such as "14/05".
  const isDay = (cell: Cell) =>
    looksLikeDate(cell) || (typeof cell !== 'number' && readCellFigure(cell) === null && readDay(cell) !== null);
  const date = most(
    isDay,
    places.filter((at) => at !== total),
  );
  const isPlate = (cell: Cell) => readCellPlate(cellText(cell)) !== '' && cellText(cell).length < 12;
  // Office costs have other words in the truck column, so two plates are enough to recognise it.
  const truck = most(isPlate) ?? places.find((at) => lines.filter((row) => isPlate(row[at])).length > 1);
  const others = places.filter((at) => at !== date && at !== truck);
  const beside = others.find((at) => lines.every((row) => !isPlate(row[truck ?? -1]) || isText(row[at])));
  const description = most(isText, others) ?? (truck === undefined ? undefined : beside);
  if (total === undefined || total === date || description === undefined) return null;
  const columns = { total, description, ...(date !== undefined && { date }), ...(truck !== undefined && { truck }) };
  return { at: rows.findIndex(isLine) - 1, columns };
}
