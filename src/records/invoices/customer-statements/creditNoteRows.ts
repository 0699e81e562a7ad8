import { amountColumns, runningColumns } from '@/records/documents/columns/figureColumns';
import { type Cell, cellAmount, cellText, normalizeHeader } from '@/records/documents/sheets/sheetCells';

type Row = readonly Cell[];

const CALLED_SO = /^(?:c\/?n|crn|credit ?(?:note|memo))$/i;
const CREDIT = /\bcr(?:edit)?\b/;
const LEFT = /\b(?:balance|outstanding|remaining|open|salio|baki)\b/;

/**
 * Which rows lower what is owed: they are called so, stand under "Credit" while `ours` stand under "Debit", or what is left of
 * them has a minus.
 */
export function creditNoteTest(
  headings: Row,
  below: readonly Row[],
  isOurs: (row: Row) => boolean,
): (row: Row) => boolean {
  const columns = amountColumns(headings, below);
  const running = runningColumns(columns, below);
  const ours = below.filter(isOurs);
  const headed = (words: RegExp) => columns.filter((at) => words.test(normalizeHeader(headings[at])));
  const credit = headed(CREDIT).filter((at) => ours.length > 0 && ours.every((row) => cellAmount(row[at]) === 0));
  const left = headed(LEFT).filter((at) => !running.includes(at) && ours.some((row) => cellAmount(row[at]) > 0));
  const isBelowZero = (row: Row, at: number) => {
    const rest = cellAmount(row[at]);
    return rest < 0 && row.some((cell) => cellAmount(cell) === -rest);
  };
  return (row) =>
    row.some((cell) => CALLED_SO.test(cellText(cell))) ||
    credit.some((at) => cellAmount(row[at]) > 0) ||
    left.some((at) => isBelowZero(row, at));
}
