import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';
import { type AmountRow, isSame, type RowKind, sumOf } from './expenseSums';

export const plateOf = ({ cells }: AmountRow) => cells.map((cell) => plateNamedIn(cellText(cell))).find(Boolean) ?? '';

/** It has no day, truck, price or number of its own. */
export const isBare = (row: AmountRow) =>
  row.day === 'none' && !row.isNumbered && !(row.hasOwnFacts && row.qty > 0) && plateOf(row) === '';

const wordsOf = ({ cells }: AmountRow) =>
  cells
    .map(cellText)
    .join(' ')
    .toLowerCase()
    .replace(/[^a-z]+/g, ' ')
    .trim();

/** "Tyres", "Tunduma": the lines that say so, or are of that kind. */
function linesNamed(row: AmountRow, lines: readonly AmountRow[]): readonly AmountRow[] {
  const words = wordsOf(row);
  const kind = costKindIn(words);
  return lines.filter((line) => {
    const said = wordsOf(line);
    return words.length > 2 && (said.includes(words) || (kind !== null && costKindIn(said) === kind));
  });
}

/** Undated, one for each truck of the lines, and as much as these cost. */
function areTrucksSummed(rows: readonly AmountRow[], lines: readonly AmountRow[]): boolean {
  const trucks = new Set(lines.map(plateOf));
  const areEach = rows.every((row) => isSame(row.total, sumOf(lines.filter((line) => plateOf(line) === plateOf(row)))));
  return rows.length === trucks.size && trucks.size < lines.length && areEach;
}

/** More of them would come to anything. */
const MOST_SETTLING = 5;

/** "Paid 500,000" and "Due 660,000", below a total of 1,160,000: the last one is what the others leave. */
function settling(rows: readonly AmountRow[], wholes: readonly number[]): readonly AmountRow[] {
  const [rest, ...others] = rows.toReversed();
  if (!rest || !isBare(rest) || others.length === 0 || others.length > MOST_SETTLING) return [];
  const ways = Array.from({ length: 2 ** others.length }, (_, way) =>
    others.filter((_row, at) => (way >> at) % 2 === 1),
  );
  const found = ways.filter((paid) => {
    if (paid.some((row) => costKindIn(wordsOf(row)) !== null)) return false;
    const left = others.reduce((sum, row) => sum + Math.abs(row.total) * (paid.includes(row) ? -1 : 1), 0);
    return wholes.some((whole) => isSame(Math.abs(whole + left), Math.abs(rest.total)));
  });
  const [paid, another] = found;
  return paid && !another ? [rest, ...paid] : [];
}

export interface Below {
  readonly rows: readonly AmountRow[];
  /** Of these, the ones that say themselves to be sums. */
  readonly sums: ReadonlySet<AmountRow>;
  /** Tax and discounts */
  readonly besides: readonly number[];
  /** What was owed before, or is now, where the file says so. */
  readonly balances: readonly number[];
}

/**
 * Which rows below the lines prove to be none: they are as much as all lines, as those of one kind or truck, come to them
 * together, or tell how they were settled. What a total counts besides the lines proves nothing.
 */
export function provenBelow(
  lines: readonly AmountRow[],
  { rows, sums, besides, balances }: Below,
): ReadonlyMap<AmountRow, RowKind> {
  const proven = new Map<AmountRow, RowKind>();
  const all = sumOf(lines);
  const around = (sum: number) => [sum, ...besides.flatMap((each) => [sum + each, sum - each])];
  const isAmong = (wholes: readonly number[], amount: number) => wholes.some((whole) => isSame(whole, amount));
  const ofTrucks = rows.filter((row) => row.day === 'none' && plateOf(row) !== '');
  if (areTrucksSummed(ofTrucks, lines)) for (const row of ofTrucks) proven.set(row, 'aside');
  const counting = rows.findLastIndex((row, at) => {
    const before = rows.slice(0, at).filter((each) => !sums.has(each));
    return isBare(row) && before.length > 0 && isAmong(around(all), row.total - sumOf(before));
  });
  const bare = counting < 0 ? rows.filter(isBare) : [];
  for (const [at, row] of bare.entries()) {
    const named = linesNamed(row, lines);
    if (named.length > 1 && isSame(row.total, sumOf(named))) proven.set(row, 'aside');
    // "Parts" and "Labour", or "Up to 15/10" and "After 15/10"
    const parts = bare.slice(at, at + lines.length - 1);
    const end = parts.findIndex((_, place) => place > 0 && isSame(all, sumOf(parts.slice(0, place + 1))));
    for (const part of parts.slice(0, end + 1)) proven.set(part, 'aside');
    // "Rate 2,600" and "In shillings 1,040,000", below 400 dollars
    const rate = row.total / all;
    if (mayBeRate(rate)) for (const each of bare) if ([rate, row.total].includes(each.total)) proven.set(each, 'aside');
  }
  const wholes = around(rows[counting]?.total ?? all);
  const owed = wholes.flatMap((whole) => balances.flatMap((each) => [whole + each, whole - each]));
  const paid = owed.flatMap((whole) => balances.map((each) => whole - each));
  const below = rows.slice(Math.max(0, counting));
  for (const row of below.filter(isBare)) {
    if (isAmong(wholes, row.total)) proven.set(row, 'sum');
    else if (isAmong([...owed, ...paid], row.total) && costKindIn(wordsOf(row)) === null) proven.set(row, 'aside');
  }
  const others = below.filter((row) => !proven.has(row) && (!sums.has(row) || row === rows.at(-1)));
  const settled = settling(others, [...wholes, ...owed]);
  for (const row of settled) {
    const isTotal = settled.length === 1 && sums.has(row);
    // What is less than nothing is told as paid.
    if (row.total > 0 && !isTotal) proven.set(row, 'aside');
  }
  return proven;
}
