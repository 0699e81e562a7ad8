import { cellText, HEADER_ROWS } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { columnsNamed } from './customerStatementColumns';
import { isDocumentNumber } from './customerStatementHeadings';

const LEAST_HEADINGS = 3;

/** A list that lies on its side, with its headings below each other and a column for each invoice, is put upright. */
export function putUpright(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex(([first, ...others]) => {
    const cells = others.map(cellText).filter(Boolean);
    // "INV", in front of a line with its day and its truck, heads no numbers.
    const numbers = cells.filter(isDocumentNumber);
    return columnsNamed(first).includes('invoice') && numbers.length > 1 && numbers.length * 2 > cells.length;
  });
  const list = rows.slice(Math.max(at, 0));
  const end = list.findIndex((row) => !cellText(row[0]));
  const own = end < 0 ? list : list.slice(0, end);
  const headings = own.filter(([first]) => columnsNamed(first).length > 0);
  if (at < 0 || headings.length < LEAST_HEADINGS) return rows;
  const width = Math.max(...own.map((row) => row.length));
  const upright = Array.from({ length: width }, (_, column) => own.map((row) => row[column] ?? ''));
  return [...rows.slice(0, at), ...upright, ...list.slice(own.length)];
}
