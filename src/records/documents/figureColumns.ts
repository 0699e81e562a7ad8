import { readCellFigure } from '../statements/printedFigure';
import { isProductOfTwo } from './runningBalance';
import { type Cell, cellText, isEmptyCell, normalizeHeader } from './sheetCells';
import { readCellDate } from './sheetDates';

type Row = readonly Cell[];

const TRIED_ROWS = 60;
const MOST_PARTS = 8;
const NO_MONEY =
  /\b(?:no|number|namba|sn|s n|id|code|refs?|reference|lpo|po|order|waybill|docket|ticket|container|seal|voucher|receipt|trip|phone|simu|tin|vrn|date|tarehe|year|km|kms|odometer|mileage|days?|rate|qty|quantity|tons?|tonnes|weight)\b/;

const sizeOf = (row: Row, at: number) => readCellFigure(row[at])?.size ?? 0;

function isCounter(figures: readonly number[]): boolean {
  return figures.length > 1 && figures.every((figure, at) => at === 0 || figure === (figures[at - 1] ?? 0) + 1);
}

/** "30,000" is an amount, although a workbook may store a date like this. */
export function isDateText(cell: Cell): boolean {
  return typeof cell !== 'number' && readCellFigure(cell) === null && readCellDate(cell) !== null;
}

/** Also true for numbers by which workbooks store dates. One amount may look like this, but never a whole column. */
export function looksLikeDate(cell: Cell): boolean {
  return /^4[3-9]\d{3}$/.test(cellText(cell)) || isDateText(cell);
}

export function findAmountColumns(headings: Row, rowsBelow: readonly Row[]): readonly number[] {
  const rows = rowsBelow.filter((row) => row.some((cell) => cellText(cell))).slice(0, TRIED_ROWS);
  return headings.flatMap((heading, at) => {
    const cells = rows.map((row) => row[at]).filter((cell) => !isEmptyCell(cell));
    const figures = cells.flatMap((cell) => readCellFigure(cell)?.size ?? []);
    const areDays = cells.every(isDateText);
    const isAmount = cellText(heading) && !NO_MONEY.test(normalizeHeader(heading)) && !areDays && !isCounter(figures);
    return isAmount && figures.some((size) => size > 0) && figures.length * 10 > cells.length * 6 ? at : [];
  });
}

/** Document numbers are left out: they are seldom round and have no cents. */
export function findLargestAmountColumn(columns: readonly number[], rowsBelow: readonly Row[]): number | undefined {
  const sizesIn = (at: number) => rowsBelow.slice(0, TRIED_ROWS).flatMap((row) => sizeOf(row, at) || []);
  const isMoney = (size: number) => size % 5 === 0 || !Number.isInteger(size);
  const sumOf = (at: number) => sizesIn(at).reduce((sum, size) => sum + size, 0);
  const amounts = columns.filter((at) => sizesIn(at).filter(isMoney).length * 10 > sizesIn(at).length * 6);
  return amounts.toSorted((a, b) => sumOf(b) - sumOf(a))[0];
}

const LEAST_STEPS = 2;

/** True if a column changes from line to line by the amount beside it. */
export function hasRunningBalanceColumn(columns: readonly number[], rowsBelow: readonly Row[]): boolean {
  const rows = rowsBelow.slice(0, TRIED_ROWS).filter((row) => columns.some((at) => sizeOf(row, at) > 0));
  return columns.some((column) => {
    const steps = rows.slice(1).flatMap((row, at) => {
      const size = sizeOf(row, column);
      const change = Math.abs(size - sizeOf(rows[at] ?? [], column));
      if (change === 0) return [];
      const goesOn = columns.some((other) => other !== column && Math.abs(sizeOf(row, other) - change) < 1);
      const others = () => row.flatMap((_, other) => (other === column ? [] : sizeOf(row, other) || []));
      return goesOn && !isProductOfTwo(size, others());
    });
    return steps.filter(Boolean).length >= Math.max(LEAST_STEPS, steps.length * 0.7);
  });
}

export interface ColumnSum {
  readonly whole: number;
  readonly parts: readonly number[];
}

/** Finds a column that is the sum of others, such as a total. */
export function findColumnSum(columns: readonly number[], rowsBelow: readonly Row[]): ColumnSum | null {
  const rows = rowsBelow.slice(0, TRIED_ROWS).map((row) => columns.map((at) => sizeOf(row, at)));
  const filled = rows.filter((sizes) => sizes.some((size) => size > 0));
  if (columns.length > MOST_PARTS) return null;
  // Try the columns with the most money first, because smaller figures may add up by chance.
  const sumAt = (place: number) => rows.reduce((sum, sizes) => sum + (sizes[place] ?? 0), 0);
  const byMoney = [...columns.entries()].sort(([a], [b]) => sumAt(b) - sumAt(a));
  for (const [whole, column] of byMoney) {
    const others = columns.flatMap((_, place) => (place === whole ? [] : place));
    // Try the most parts first, because a total includes all its columns.
    for (let chosen = 2 ** others.length - 1; chosen > 0; chosen -= 1) {
      const parts = others.filter((_, bit) => Math.floor(chosen / 2 ** bit) % 2 === 1);
      const isSum = (sizes: readonly number[]) =>
        Math.abs((sizes[whole] ?? 0) - parts.reduce((sum, part) => sum + (sizes[part] ?? 0), 0)) < 1;
      const isUsed = parts.length > 1 && parts.every((part) => filled.some((sizes) => (sizes[part] ?? 0) > 0));
      const isShared = filled.some(
        (sizes) => isSum(sizes) && parts.filter((part) => (sizes[part] ?? 0) > 0).length > 1,
      );
      // Four of five rows are enough, because there may be other figures at the end.
      if (isUsed && isShared && filled.filter(isSum).length * 5 >= filled.length * 4) {
        return { whole: column, parts: parts.flatMap((part) => columns[part] ?? []) };
      }
    }
  }
  return null;
}
