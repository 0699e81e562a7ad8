import { type ReportRow, reportCellText } from './reportModel';
import { isAmountCell, isFigure, longestWord, namesPairs } from './reportRows';

/** What a printed table needs to know of all its rows before the first is written. */
export interface TableLayout {
  /** Of each column, in ems, where its figures and words stand unbroken. */
  readonly widths: readonly number[];
  /** Where amounts stand below each other; among named facts they are none to compare. */
  readonly amountColumns: ReadonlySet<number>;
}

/** Of an average character. */
const CHARACTER = 0.54;
/** A cell's inner space and its line. */
const AROUND_CELL = 1.4;
/** Longer ones are ids and the like, which may be broken. */
const LONGEST_WHOLE_WORD = 16;

export function isBreakable(text: string): boolean {
  return text.length > LONGEST_WHOLE_WORD && longestWord(text).length > LONGEST_WHOLE_WORD;
}

export function* readTableLayout(rows: readonly ReportRow[]): Generator<void, TableLayout> {
  const widths: number[] = [];
  const amountColumns = new Set<number>();
  const hasPairs = namesPairs(rows[0] ?? []);
  for (const row of rows) {
    row.forEach((cell, column) => {
      const text = reportCellText(cell).trim();
      const unbroken = isFigure(cell) ? text.length : Math.min(longestWord(text).length, LONGEST_WHOLE_WORD);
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
 * The columns that don't fit into `room`, in ems. The last ones go first, and amounts after all others, as people
 * compare them. The first column stays: it names the record.
 */
export function columnsWithoutRoom({ widths, amountColumns }: TableLayout, room: number): ReadonlySet<number> {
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
