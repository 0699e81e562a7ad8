import { cellAmount, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';

type Row = readonly SheetCell[];

/** Notes and coins of shillings */
const WORTH: readonly number[] = [10_000, 5000, 2000, 1000, 500, 200, 100, 50];
const LEAST_COUNTED = 2;

const figuresOf = (row: Row) => row.flatMap((cell) => (cellText(cell) ? cellAmount(cell) : []));
const hasFigure = (row: Row) => row.some((cell) => /\d/.test(cellText(cell)));
const isEmpty = (row: Row) => !row.some((cell) => cellText(cell));

/** "10000 | 118 | 1180000": what a note is worth, how many there are, and what they come to */
function worthIn(row: Row): number {
  const [worth = 0, count = 0, sum = 0, another] = figuresOf(row);
  const isCounted = another === undefined && !row.some((cell) => /\p{L}{3}/u.test(cellText(cell)));
  return isCounted && WORTH.includes(worth) && worth * count === sum ? worth : 0;
}

/** What lies in the till at the end of a day has cost nothing: the notes, their headings and what they come to are blank. */
export function withoutCountedCash(rows: SheetGrid): SheetGrid {
  const worth = rows.map(worthIn);
  const first = worth.findIndex((each, at) => each > 0 && (worth[at + 1] ?? 0) > 0 && (worth[at + 1] ?? 0) < each);
  if (first < 0) return rows;
  const length = worth.slice(first).indexOf(0);
  const end = length < 0 ? rows.length : first + length;
  if (end - first < LEAST_COUNTED) return rows;
  const heads = rows.slice(0, first).findLastIndex((row) => isEmpty(row) || hasFigure(row)) + 1;
  const sum = rows.slice(first, end).reduce((all, row) => all + (figuresOf(row).at(-1) ?? 0), 0);
  const isOfCount = (row: Row) =>
    row.some(saysSum) || [0, sum].includes(figuresOf(row).findLast(Number.isFinite) ?? -1);
  const below = rows.slice(end).findIndex((row) => isEmpty(row) || !isOfCount(row));
  const last = below < 0 ? rows.length : end + below;
  return rows.map((row, at) => (at >= heads && at < last ? [] : row));
}
