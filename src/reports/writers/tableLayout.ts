import { type ReportRow, reportCellText } from './reportModel';
import { findLongestWord, isAmountCell, isFactTableHeader, isUnbreakableCell } from './reportRows';

/** Facts about all rows of a printed table, needed before its first row is written. */
export interface TableLayout {
  /** Width that each column needs so that numbers and words aren't broken, in ems. */
  readonly widths: readonly number[];
  /** Columns of amounts that can be compared. Empty for tables that list facts with their names. */
  readonly amountColumns: ReadonlySet<number>;
}

/** Average width of a character, in ems. */
const CHARACTER = 0.54;
/** Padding and border of a cell, in ems. */
const AROUND_CELL = 1.4;
/** Longer words are usually ids, and may be broken. */
const LONGEST_WHOLE_WORD = 16;

export function hasLongWord(text: string): boolean {
  return text.length > LONGEST_WHOLE_WORD && findLongestWord(text).length > LONGEST_WHOLE_WORD;
}

export function* measureTable(rows: readonly ReportRow[]): Generator<void, TableLayout> {
  const widths: number[] = [];
  const amountColumns = new Set<number>();
  const hasPairs = isFactTableHeader(rows[0] ?? []);
  for (const row of rows) {
    row.forEach((cell, column) => {
      const text = reportCellText(cell).trim();
      const unbroken = isUnbreakableCell(cell)
        ? text.length
        : Math.min(findLongestWord(text).length, LONGEST_WHOLE_WORD);
      widths[column] = Math.max(widths[column] ?? 0, unbroken);
      if (!hasPairs && isAmountCell(cell)) amountColumns.add(column);
    });
    yield;
  }
  return {
    widths: widths.map((width) => width * CHARACTER + AROUND_CELL),
    amountColumns,
  };
}

/**
 * Columns that don't fit into `room` (in ems). The last ones go first, and amounts go after all others, because people
 * compare them. The first column stays, because it names the record.
 */
export function findOverflowingColumns({ widths, amountColumns }: TableLayout, room: number): ReadonlySet<number> {
  const columns = [...widths.keys()].slice(1).reverse();
  const others = columns.filter((column) => !amountColumns.has(column));
  const left = new Set<number>();
  let width = widths.reduce((sum, each) => sum + each, 0);
  for (const column of [...others, ...columns.filter((each) => amountColumns.has(each))]) {
    if (width <= room) break;
    left.add(column);
    width -= widths[column] ?? 0;
  }
  return left;
}
