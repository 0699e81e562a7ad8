import { type ExpenseFileRow, type StatedTotal, withoutTakenBack } from '@/records/documents/expenseFileRow';

const sumInShillings = (lines: readonly ExpenseFileRow[]) =>
  lines.reduce((sum, { total, currency }) => sum + (currency ? 0 : total), 0);

/**
 * What the lines of a file don't come to; else that they come to its total, or to those of its tables together. The `costs`
 * are those of its lines that shall be booked.
 */
export function toldTotals(lines: readonly ExpenseFileRow[], costs: readonly ExpenseFileRow[]): readonly StatedTotal[] {
  const totals = lines.flatMap(({ totalBelow, currency }) => (totalBelow && !currency ? totalBelow : []));
  const afterCredits = sumInShillings(costs.map(withoutTakenBack));
  const sums = [sumInShillings(lines), sumInShillings(costs), afterCredits];
  const isSame = ({ stated, read }: StatedTotal) => Math.abs(stated - read) < 1;
  const ofAll = ({ stated }: Pick<StatedTotal, 'stated'>) =>
    sums.flatMap((read) => (read > 0 && isSame({ stated, read }) ? { stated, read } : []))[0];
  const together = ofAll({ stated: totals.reduce((sum, { stated }) => sum + stated, 0) });
  // Sub-totals know nothing of a credit note below them.
  const isLowered = totals.length > 1 && costs.some(({ takenBack }) => takenBack);
  if (together) return isLowered && !isSame({ ...together, read: afterCredits }) ? [] : [together];
  // Below the last of several tables may stand what all of them come to.
  const wrong = totals.filter((total) => !isSame(total) && !ofAll(total));
  return wrong.length > 0 ? wrong : totals.flatMap((total) => ofAll(total) ?? []).slice(-1);
}
