import { type ReportRow, reportCellText } from './reportModel';
import { isAmountCell } from './reportRows';

export interface SheetHeadings {
  /** The header rows of all tables on the sheet. */
  readonly rows: ReadonlySet<number>;
  /** The header row of the main table. Null if it is too far down to stay visible when scrolling. */
  readonly main: number | null;
}

/** A title has one cell, and a fact with its label has two. */
const CELLS_OF_A_NOTE = 2;
/** More fixed rows would fill a phone's screen. */
const MOST_ROWS_IN_VIEW = 12;

/**
 * Finds the header rows of all tables: rows of names below a title, a fact or an empty row. Rows with as many cells as
 * the header belong to its table, even if few are filled. The widest table is the main one.
 */
export function findSheetHeadings(rows: readonly ReportRow[]): SheetHeadings {
  const found = new Set<number>();
  let main = { row: 0, cells: CELLS_OF_A_NOTE };
  let isBelowNote = true;
  let tableWidth = 0;
  for (const [index, row] of rows.entries()) {
    const cells = countFilled(row);
    if (isBelowNote && cells > CELLS_OF_A_NOTE && (index === 0 || !row.some(isAmountOrDay))) {
      found.add(index);
      tableWidth = row.length;
      if (cells > main.cells) main = { row: index, cells };
    }
    isBelowNote = cells === 0 || (cells <= CELLS_OF_A_NOTE && row.length !== tableWidth);
  }
  return { rows: found, main: main.row < MOST_ROWS_IN_VIEW ? main.row : null };
}

export function isNoteRow(row: ReportRow): boolean {
  return countFilled(row) <= CELLS_OF_A_NOTE;
}

function countFilled(row: ReportRow): number {
  let count = 0;
  for (const cell of row) if (cell !== '' && cell !== null && cell !== undefined) count += 1;
  return count;
}

function isAmountOrDay(cell: ReportRow[number]): boolean {
  return isAmountCell(cell) || /^\d{4}-\d\d/.test(reportCellText(cell));
}
