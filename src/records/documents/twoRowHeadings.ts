import { detectColumns } from './expenseColumns';
import { cellText, HEADER_ROWS } from './sheetCells';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const isOfWords = (row: Row) => row.some((cell) => cellText(cell)) && !row.some((cell) => /\d/.test(cellText(cell)));
const countKnown = (row: Row) => Object.values(detectColumns(row)).filter((at) => at !== undefined).length;

/** A heading that is merged over several columns is stored in the first of them. */
function joined(above: Row, below: Row): readonly string[] {
  let over = '';
  return Array.from({ length: Math.max(above.length, below.length) }, (_, at) => {
    over = cellText(above[at]) || over;
    const under = cellText(below[at]);
    return under ? `${over} ${under}`.trim() : cellText(above[at]);
  });
}

/** Joins headings that take two rows, such as "Charges" above "TZS" and "USD". */
export function joinTwoRowHeadings(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((above, place) => {
    const below = rows[place + 1] ?? [];
    if (!isOfWords(above) || !isOfWords(below)) return false;
    const known = countKnown(joined(above, below));
    return known > 2 && known > countKnown(above) && known > countKnown(below);
  });
  if (at < 0) return rows;
  return rows.map((row, place) => (place === at ? [] : place === at + 1 ? joined(rows[at] ?? [], row) : row));
}
