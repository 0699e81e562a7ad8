import { cellText, HEADER_ROWS } from '@/records/documents/sheets/sheetCells';
import { readDay } from '@/records/documents/sheets/sheetDays';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';
import { detectColumns } from './columnHeadings';

type Row = readonly SheetCell[];

const isOfWords = (row: Row) => row.some((cell) => cellText(cell)) && !row.some((cell) => /\d/.test(cellText(cell)));
const countKnown = (row: Row) => Object.values(detectColumns(row)).filter((at) => at !== undefined).length;

/** A heading that is merged over several columns stands in the first of them. */
function joined(above: Row, below: Row): readonly string[] {
  let over = '';
  return Array.from({ length: Math.max(above.length, below.length) }, (_, at) => {
    over = cellText(above[at]) || over;
    const under = cellText(below[at]);
    return under ? `${over} ${under}`.trim() : cellText(above[at]);
  });
}

/** "Charges" over "TZS" and "USD": headings in two rows are one, in the lower of them. */
export function withWholeHeadings(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((above, place) => {
    const below = rows[place + 1] ?? [];
    if (!isOfWords(above) || !isOfWords(below)) return false;
    const known = countKnown(joined(above, below));
    return known > 2 && known > countKnown(above) && known > countKnown(below);
  });
  if (at < 0) return rows;
  return rows.map((row, place) => (place === at ? [] : place === at + 1 ? joined(rows[at] ?? [], row) : row));
}

/** Above days and words a paper may have no heading, where it has "Debit" and "Credit" above the amounts. */
export function withFrontHeaded(rows: SheetGrid): SheetGrid {
  return rows.map((row, at) => {
    const front = at < HEADER_ROWS ? row.findIndex((cell) => cellText(cell)) : 0;
    const below = rows[at + 1] ?? [];
    const isHeading =
      front > 0 && !row.some((cell) => /\d/.test(cellText(cell))) && detectColumns(row).total !== undefined;
    if (!isHeading || row.length - front < 2) return row;
    const headOf = (cell: SheetCell | undefined) =>
      /\D/.test(cellText(cell)) && readDay(cell) ? 'Date' : /\p{L}{3}/u.test(cellText(cell)) ? 'Details' : '';
    return row.map((cell, column) => (column < front ? headOf(below[column]) : cell));
  });
}
