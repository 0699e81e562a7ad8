import { type ReportRow, reportCellText } from './reportModel';
import { isAmountCell, isFigure, longestWord, namesPairs } from './reportRows';

/** What a printed table needs to know of all its rows before the first is written. */
export interface TableLayout {
  /** Where its figures and words stand unbroken, in ems. */
  readonly width: number;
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
    width: widths.reduce((sum, width) => sum + width * CHARACTER + AROUND_CELL, 0),
    amountColumns,
  };
}
