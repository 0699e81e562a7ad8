import { type Cell, cellAmount, cellText, currencyIn, saysSum } from '@/records/documents/sheets/sheetCells';
import { findColumnSum, largestColumn, moneyIn } from './figureColumns';

type Row = readonly Cell[];

const LEAST_LINES = 2;

const filled = (row: Row) => row.filter((cell) => cellText(cell)).length;

/** A sum has words that say so, or less in its row than the lines have in theirs. */
function sumTest(below: readonly Row[]): (row: Row) => boolean {
  const counts = below.map(filled).filter((count) => count > 1);
  const usual = counts.toSorted((a, b) => a - b)[Math.floor(counts.length / 2)] ?? 0;
  return (row) => row.some(saysSum) || filled(row) < usual;
}

/** Does a row below the lines of this column say what they come to, wherever in it that stands? */
function isTotalled(column: number, below: readonly Row[], mayBeSum: (row: Row) => boolean): boolean {
  let [ofAll, sinceSum, lines] = [0, 0, 0];
  let isStated = false;
  for (const row of below) {
    const states = (sum: number) => row.some((cell) => sum > 0 && Math.abs(Math.abs(cellAmount(cell)) - sum) < 1);
    if (lines >= LEAST_LINES && mayBeSum(row) && [ofAll, sinceSum].some(states)) {
      isStated = true;
      sinceSum = 0;
      continue;
    }
    const size = Math.abs(cellAmount(row[column]));
    if (size === 0) continue;
    ofAll += size;
    sinceSum += size;
    lines += 1;
    // Below the total may stand how it was paid.
    isStated &&= mayBeSum(row);
  }
  return isStated;
}

/** Those of the columns of which the file states what their lines come to. */
export function totalledColumns(columns: readonly number[], below: readonly Row[]): readonly number[] {
  const mayBeSum = sumTest(below);
  return columns.filter((column) => isTotalled(column, below, mayBeSum));
}

const mostMoney = (columns: readonly number[], below: readonly Row[]) =>
  columns.toSorted((a, b) => moneyIn(b, below) - moneyIn(a, below))[0];

/** What was paid of each amount, or is left of it: all, nothing, or the same share everywhere. */
function isShareOf(whole: number, part: number, below: readonly Row[]): boolean {
  const shares = below.flatMap((row) => {
    const all = Math.abs(cellAmount(row[whole]));
    return all > 0 ? Math.abs(cellAmount(row[part])) / all : [];
  });
  const [least, most] = [Math.min(...shares), Math.max(...shares)];
  return most <= 1 && (least === 0 || most === 1 || most < least * 1.01);
}

/** The column of amounts where no heading tells it: the one that the file sums up, or what its parts come to. */
export function columnOfAmounts(columns: readonly number[], below: readonly Row[]): number | undefined {
  const totalled = totalledColumns(columns, below);
  const sum = findColumnSum(columns, below);
  const isOfTotal = sum && [sum.whole, ...sum.parts].some((at) => totalled.includes(at));
  if (sum && (isOfTotal || totalled.length === 0)) return sum.whole;
  const others = columns.filter((at) => !totalled.includes(at));
  const proven = totalled.filter((at) => !others.some((whole) => isShareOf(whole, at, below)));
  return mostMoney(proven, below) ?? largestColumn(columns, below);
}

/**
 * "Kiasi" may head what a driver was given, beside what he has spent: where the file sums up only another column of money,
 * that one has the amounts. Litres and tons are summed up, too, and prove nothing.
 */
export function provenInstead(
  headed: readonly number[],
  others: readonly number[],
  headings: Row,
  below: readonly Row[],
  headsMoney: (heading: Cell) => boolean,
): number | undefined {
  if (headed.length === 0 || totalledColumns(headed, below).length > 0) return undefined;
  const sum = findColumnSum([...headed, ...others], below);
  if (sum && headed.includes(sum.whole)) return undefined;
  const isSumOfMoney = below.some((row) => row.some(saysSum) && currencyIn(row.map(cellText).join(' ')) !== null);
  const proven = totalledColumns(others, below).filter(
    (at) => (isSumOfMoney || headsMoney(headings[at])) && !headed.some((whole) => isShareOf(whole, at, below)),
  );
  return mostMoney(proven, below);
}
