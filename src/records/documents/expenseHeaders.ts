import { detectColumns, type ExpenseColumn, type ExpenseColumns, findTableColumns } from './expenseColumns';
import { findColumnsWithoutHeadings } from './findColumnsWithoutHeadings';
import { cellAmount, cellText, HEADER_ROWS } from './sheetCells';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const COUNTS: readonly ExpenseColumn[] = ['date', 'total', 'foreign', 'type', 'qty'];

/** A row of headings. `columns` says which column contains what. */
export interface Header {
  readonly at: number;
  readonly columns: ExpenseColumns;
}

function widthOf(columns: ExpenseColumns): number {
  return Object.values(columns).filter((at) => at !== undefined).length;
}

function isHeader(columns: ExpenseColumns): boolean {
  return COUNTS.some((column) => columns[column] !== undefined);
}

/** There may be a row of headings above each table, and again on each page. */
export function findTableHeaders(rows: SheetGrid): readonly Header[] {
  const found = rows.flatMap((row, at): Header | readonly Header[] => {
    if (row.some((cell) => /\d{2}(?! ?%)/.test(cellText(cell)))) return [];
    const columns = detectColumns(row);
    return isHeader(columns) && widthOf(columns) > 1 ? { at, columns } : [];
  });
  // Above the table, "Date" may stand beside the document's date. That isn't a row of headings.
  const first = found.find(({ at, columns }) => at < HEADER_ROWS && widthOf(columns) > 2) ?? found[0];
  if (first) {
    const ofTables = found.filter(({ at }) => at >= first.at);
    return ofTables.map(({ at }, index) => ({
      at,
      columns: findTableColumns(rows[at] ?? [], rows.slice(at + 1, ofTables[index + 1]?.at)),
    }));
  }
  const unnamed = headerByFigures(rows);
  if (unnamed) return [unnamed];
  const hasAmounts = ({ total, foreign, unitPrice }: ExpenseColumns) => (total ?? foreign ?? unitPrice) !== undefined;
  const hasFigure = (row: Row) => row.some((cell) => /^[\d.,]+$/.test(cellText(cell)));
  const only = rows.slice(0, HEADER_ROWS).findIndex((row) => !hasFigure(row) && hasAmounts(detectColumns(row)));
  if (only >= 0) return [{ at: only, columns: detectColumns(rows[only] ?? []) }];
  const bare = findColumnsWithoutHeadings(rows);
  return bare ? [bare] : [];
}

/** If no pattern knows the headings, they are the row of words above the first line with an amount. */
function headerByFigures(rows: SheetGrid): Header | null {
  const isOfTexts = (row: Row) =>
    row.filter((cell) => cellText(cell)).length > 2 && !row.some((cell) => /\d/.test(cellText(cell)));
  const at = rows
    .slice(0, HEADER_ROWS)
    .findIndex((row, index) => isOfTexts(row) && rows[index + 1]?.some((cell) => cellAmount(cell) !== 0));
  if (at < 0) return null;
  const columns = findTableColumns(rows[at] ?? [], rows.slice(at + 1));
  return columns.total === undefined ? null : { at, columns };
}
