import type { TableLine } from '@/records/documents/cost-tables/expenseTables';
import { plateNamedIn } from '@/records/trucks/plates';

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
