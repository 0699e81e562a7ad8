import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type Cell, cellAmount, normalizeHeader } from '@/records/documents/sheets/sheetCells';

type Row = readonly Cell[];

const COUNTS_LINES = /^(?:s ?n|sr|sl|(?:s|sr|sl|serial|item) ?no|no|na|namba|#)$/;

/** "1, 2, 3": a column that only numbers the lines. */
export function lineCounters(headings: Row, below: readonly Row[]): readonly number[] {
  return headings.flatMap((heading, at) => {
    const figures = below.flatMap((row) => cellAmount(row[at]) || []);
    const isCounted = figures[0] === 1 && figures.every((figure, place) => figure === place + 1);
    return COUNTS_LINES.test(normalizeHeader(heading)) || (figures.length > 1 && isCounted) ? at : [];
  });
}

/**
 * Two equal costs of one table are two where anything else in their lines differs: the place, the time, the balance
 * behind them. `said` has what each line says in each column; a cell may be empty as it stands above. Lines that say the
 * same may be one that was written twice; so may those of one document, where only their figures differ.
 */
export function withTwins(
  rows: readonly ExpenseFileRow[],
  said: ReadonlyMap<number, readonly string[]>,
): readonly ExpenseFileRow[] {
  const known = new Map<string, ExpenseFileRow[]>();
  const wordsOf = ({ rowIndex }: ExpenseFileRow) => said.get(rowIndex) ?? [];
  return rows.map((row) => {
    const { expenseDate, truckHint, qty, total, documentNumber } = row;
    const key = [expenseDate, truckHint, qty, total].join('|');
    const others = known.get(key) ?? [];
    const isOther = (other: ExpenseFileRow) => {
      const tells = documentNumber && documentNumber === other.documentNumber ? /\p{L}/u : /./;
      return wordsOf(row).some((word, at) => {
        const before = wordsOf(other)[at];
        return tells.test(word) && before && word !== before;
      });
    };
    const isTwin = others.length > 0 && others.every(isOther);
    known.set(key, [...others, row]);
    return isTwin ? { ...row, twin: others.length + 1 } : row;
  });
}
