import { cellText } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';

const MARKED = /^(\W*\d[\d,.]*)\s?([dc])r?\.?$/i;
const MARK = /^[dc]r?\.?$/i;

/** "4,600.00 DR" beside "3,900.00 CR", or "D" and "C" in a column of their own: one of the two gets a minus. */
export function withMarksAsSigns(rows: SheetGrid): SheetGrid {
  const marked = rows.map((row) =>
    row.map((cell, at) => {
      const mark = MARK.exec(cellText(row[at + 1]))?.[0] ?? '';
      const [, figure, side = ''] = MARKED.exec(`${cellText(cell)} ${mark}`.trim()) ?? [];
      return figure ? { figure, isDebit: /d/i.test(side) } : null;
    }),
  );
  const columns = new Set(marked.flatMap((row) => row.flatMap((each, at) => (each?.isDebit ? at : []))));
  const isOfBoth = (at: number) => columns.has(at) && marked.some((row) => row[at]?.isDebit === false);
  return rows.map((row, line) =>
    row.map((cell, at) => {
      const own = marked[line]?.[at];
      return own && isOfBoth(at) ? `${own.isDebit ? '-' : ''}${own.figure}` : cell;
    }),
  );
}
