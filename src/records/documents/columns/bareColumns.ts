import { type Cell, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { dayReader, MONTH_OF_YEAR } from '@/records/documents/sheets/sheetDays';
import { printedFigure } from '@/records/statements/printedFigure';
import { plateNamedIn } from '@/records/trucks/plates';
import type { Columns } from './columnHeadings';
import { isDayCell } from './figureColumns';
import { withoutPlate } from './rowWords';

type Row = readonly Cell[];

const LEAST_AMOUNT = 100;
const LEAST_LINES = 2;
const LEAST_DATED = 0.3;

const sizeOf = (cell: Cell) => printedFigure(cell)?.size ?? 0;
/** "420 Lt @ 2,978" has hardly any letters, "420 L @ 2,978" only one. */
const isText = (cell: Cell) => /[a-z]{2}|\d ?l ?@/i.test(cellText(cell)) && !printedFigure(cell) && !isDayCell(cell);

/** Words, and an amount at the end; a sum tells nothing of the columns. */
function isLine(row: Row): boolean {
  const filled = row.filter((cell) => cellText(cell));
  return (
    !filled.some((cell) => saysSum(withoutPlate(cellText(cell)))) &&
    filled.length > 1 &&
    sizeOf(filled.at(-1)) >= LEAST_AMOUNT &&
    filled.some(isText)
  );
}

/** A smaller figure may be how many were bought. */
const MOST_BOUGHT = 12;

/** "16", "17", "17", below the name of their month, in order below each title; "1", "2", "3" count the lines. */
function daysOfMonth(rows: readonly Row[]): number | undefined {
  const begin = rows.findIndex(isLine);
  const isNamed = rows.slice(0, begin).some((row) => row.some((cell) => cellText(cell).match(MONTH_OF_YEAR)));
  const at = rows[begin]?.findIndex((cell) => cellText(cell)) ?? -1;
  const dayOf = (row: Row = []) => (/^\d{1,2}$/.test(cellText(row[at])) ? Number(cellText(row[at])) : 0);
  const isInOrder = (row: Row, place: number) =>
    !isLine(row) || (dayOf(row) > 0 && dayOf(row) >= dayOf(rows[place - 1]));
  const days = rows.filter(isLine).map(dayOf);
  const areCounts = days.every((day, place) => day === place + 1);
  const areDays = Math.max(...days) > MOST_BOUGHT && Math.max(...days) <= 31;
  return isNamed && areDays && !areCounts && rows.every(isInOrder) ? at : undefined;
}

/** A list without any headings: `at` is the row above its first line. */
export function findBareColumns(rows: readonly Row[]): { readonly at: number; readonly columns: Columns } | null {
  const lines = rows.filter(isLine);
  if (lines.length < LEAST_LINES) return null;
  const width = Math.max(...lines.map((row) => row.length));
  const share = (at: number, is: (cell: Cell) => boolean) => lines.filter((row) => is(row[at])).length / lines.length;
  const places = Array.from({ length: width }, (_, at) => at);
  const most = (is: (cell: Cell) => boolean, among = places) =>
    among.filter((at) => share(at, is) > 0.5).toSorted((a, b) => share(b, is) - share(a, is))[0];
  const total = places.findLast((at) => share(at, (cell) => sizeOf(cell) >= LEAST_AMOUNT) > 0.5);
  const readDay = dayReader([]);
  // "14/05", too
  const isDay = (cell: Cell) =>
    isDayCell(cell) || (typeof cell !== 'number' && printedFigure(cell) === null && readDay(cell) !== null);
  // Below the lines, their sums have none.
  const areDays = (at: number) => {
    const filled = lines.filter((row) => cellText(row[at]));
    return share(at, isDay) > LEAST_DATED && filled.filter((row) => isDay(row[at])).length * 2 > filled.length;
  };
  const written = places.find((at) => at !== total && areDays(at));
  const date = written ?? daysOfMonth(rows);
  const isPlate = (cell: Cell) => plateNamedIn(cellText(cell)) !== '' && cellText(cell).length < 12;
  // Among the costs of trucks, those of the office have their words in its place.
  const truck = most(isPlate) ?? places.find((at) => lines.filter((row) => isPlate(row[at])).length > 1);
  const others = places.filter((at) => at !== date && at !== truck);
  const beside = others.find((at) => lines.every((row) => !isPlate(row[truck ?? -1]) || isText(row[at])));
  const description = most(isText, others) ?? (truck === undefined ? undefined : beside);
  if (total === undefined || total === date || description === undefined) return null;
  const columns = { total, description, ...(date !== undefined && { date }), ...(truck !== undefined && { truck }) };
  return { at: rows.findIndex(isLine) - 1, columns };
}
