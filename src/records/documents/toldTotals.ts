import { type ExpenseFileRow, type StatedTotal, withoutTakenBack } from './expenseFileRow';

const sumInShillings = (lines: readonly ExpenseFileRow[]) =>
  lines.reduce((sum, { total, currency }) => sum + (currency ? 0 : total), 0);

/**
 * What the lines of a file don't come to; else that they come to its total, or to those of its tables together. The `costs`
 * are those of its lines that shall be booked.
 */
export function toldTotals(lines: readonly ExpenseFileRow[], costs: readonly ExpenseFileRow[]): readonly StatedTotal[] {
  const totals = lines.flatMap(({ totalBelow, currency }) => (totalBelow && !currency ? totalBelow : []));
  const sums = [lines, costs, costs.map(withoutTakenBack)].map(sumInShillings);
  const isSame = ({ stated, read }: StatedTotal) => Math.abs(stated - read) < 1;
  const ofAll = ({ stated }: Pick<StatedTotal, 'stated'>) =>
    sums.flatMap((read) => (read > 0 && isSame({ stated, read }) ? { stated, read } : []))[0];
  const together = ofAll({ stated: totals.reduce((sum, { stated }) => sum + stated, 0) });
  if (together) return [together];
  const wrong = totals.filter((total) => !isSame(total));
  return wrong.length > 0 ? wrong : totals.flatMap((total) => ofAll(total) ?? []).slice(-1);
}
