import { cellAmount, cellText, HEADER_ROWS, isAmountOrEmpty, isTotalLabel } from './sheetCells';
import { readMonthHeadingDate } from './sheetDates';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const LEAST_MONTHS = 2;
/** Heading of the date column that replaces the columns of single months. */
export const MONTHLY_DATE_COLUMN = 'Tarehe ya mwezi';

function monthColumns(headings: Row, below: SheetGrid): readonly number[] {
  const months = headings.flatMap((cell, at) => (readMonthHeadingDate(cell) ? at : []));
  const hold = (at: number) =>
    below.some((row) => cellAmount(row[at]) !== 0) && below.every((row) => isAmountOrEmpty(row[at]));
  return months.length >= LEAST_MONTHS && months.every(hold) ? months : [];
}

/** Turns columns such as "Aug", "Sep" and "Total" into a line for each truck and month. */
export function stackMonthColumns(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row, index) => monthColumns(row, rows.slice(index + 1)).length > 0);
  const headings = rows[at];
  if (!headings) return rows;
  const below = rows.slice(at + 1);
  const months = monthColumns(headings, below);
  const year = /\b20\d\d\b/.exec(rows.slice(0, at).flat().map(cellText).join(' '))?.[0];
  const kept = headings.flatMap((cell, column) => (months.includes(column) || isTotalLabel(cell) ? [] : column));
  const ownCells = (row: Row) => kept.map((column) => row[column] ?? '');
  return [
    ...rows.slice(0, at),
    [...ownCells(headings), MONTHLY_DATE_COLUMN, 'Jumla'],
    ...below.flatMap((row): SheetGrid => {
      const own = ownCells(row);
      if (own.some(isTotalLabel))
        return [[...own, '', months.reduce((sum, column) => sum + cellAmount(row[column]), 0)]];
      const paid = months.filter((column) => cellAmount(row[column]) !== 0);
      return paid.map((column) => [...own, readMonthHeadingDate(headings[column], year) ?? '', row[column] ?? '']);
    }),
  ];
}
