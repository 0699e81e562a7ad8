/*
 * Finds columns that merely number the lines of a sheet, and marks costs that look alike but stand
 * on lines with different texts.
 */
import type { ExpenseFileRow } from './expenseFileRow';
import { type Cell, cellAmount, normalizeHeader } from './sheetCells';

type Row = readonly Cell[];

const COUNTS_LINES = /^(?:s ?n|sr|sl|no|na|namba|item no|#)$/;

export function findLineNumberColumns(headings: Row, below: readonly Row[]): readonly number[] {
  return headings.flatMap((heading, at) => {
    // Cells without an amount drop out, so 1, blank, 2 still counts as a run.
    const figures = below.flatMap((row) => cellAmount(row[at]) || []);
    const isCounted = figures[0] === 1 && figures.every((figure, place) => figure === place + 1);
    // A known heading is enough. Under another one, at least two figures must run 1, 2, 3 without
    // a gap, as a single 1 proves nothing.
    return COUNTS_LINES.test(normalizeHeader(heading)) || (figures.length > 1 && isCounted) ? at : [];
  });
}

/**
 * Costs that look the same are separate if their lines differ elsewhere (`textsByRow`), such as in the time. Identical
 * lines may be one cost that was written twice.
 */
export function markSeparateCosts(
  rows: readonly ExpenseFileRow[],
  textsByRow: ReadonlyMap<number, readonly string[]>,
): readonly ExpenseFileRow[] {
  const known = new Map<string, (readonly string[])[]>();
  return rows.map((row) => {
    const { expenseDate, truckHint, qty, total, rowIndex } = row;
    const key = [expenseDate, truckHint, qty, total].join('|');
    const [others, words] = [known.get(key) ?? [], textsByRow.get(rowIndex) ?? []];
    // Only places where both lines have a text are compared; a blank beside "14:05" shows no
    // difference.
    const isOther = (other: readonly string[]) => words.some((word, at) => word && other[at] && word !== other[at]);
    const isTwin = others.length > 0 && others.every(isOther);
    // Unmarked lines are kept too: after two identical lines, a third that differs from both gets
    // `twin` 3.
    known.set(key, [...others, words]);
    return isTwin ? { ...row, twin: others.length + 1 } : row;
  });
}
