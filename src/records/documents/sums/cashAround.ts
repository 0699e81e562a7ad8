import type { TableLine } from '@/records/documents/cost-tables/expenseTables';
import { saysSum } from '@/records/documents/sheets/sheetCells';
import { plateNamedIn } from '@/records/trucks/plates';
import type { Read } from './linesWithoutSums';

const LEAST_BETWEEN = 2;

const firstWord = ({ words }: TableLine) => /\p{L}+/u.exec(words.join(' '))?.[0];

/**
 * "Cash iliyokuwepo 4,035,000", costs of 141,500, "Cash iliyobaki 3,893,500": what lay in a till before its costs, and after them,
 * has cost nothing. The figures prove it; both are called the same, where the first could also be the total of all below it.
 */
export function withoutCashAround(lines: readonly TableLine[]): readonly TableLine[] {
  const [first, last] = [lines[0], lines.at(-1)];
  const between = lines.slice(1, -1);
  if (!first || !last || between.length < LEAST_BETWEEN) return lines;
  const sum = between.reduce((all, { total }) => all + total, 0);
  const areCalledSame = firstWord(first) !== undefined && firstWord(first) === firstWord(last);
  const haveTruck = [first, last].some(({ words }) => plateNamedIn('', words.join(' ')) !== '');
  if (!areCalledSame || haveTruck || Math.abs(first.total - sum - last.total) >= 1) return lines;
  return between.map((line) => ({ ...line, isTakenOff: true, balances: [first.total, last.total] }));
}

/**
 * "Fedha iliyokuwepo asubuhi 2,930,000", above costs with their total of 2,245,000 and "Imebaki 685,000": an undated first row that
 * is as much as that total and what is left below it.
 */
export function cashBefore([first, ...others]: readonly Read[], balances: readonly number[]): Read | undefined {
  if (!first || first.day !== null || first.hasOwnFacts || others.length <= LEAST_BETWEEN) return undefined;
  const isLeft = (total: number, below: readonly Read[]) =>
    [...balances, ...below.map((line) => line.total)].some((left) => Math.abs(first.total - total - left) < 1);
  const isCounted = others.some(
    ({ row, total, day }, at) => day === null && row.some(saysSum) && isLeft(total, others.slice(at + 1)),
  );
  return isCounted ? first : undefined;
}
