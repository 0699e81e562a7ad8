/*
 * Checks which total is told when the last one may span two tables.
 */
import type { ExpenseFileRow, StatedTotal } from '@/records/documents/expenseFileRow';
import { toldTotals } from './toldTotals';

const cost = (total: number, totalBelow?: StatedTotal) => ({ total, totalBelow }) as ExpenseFileRow;

test.each([
  ['what both tables come to', 825, [{ stated: 825, read: 825 }]],
  ['what nothing comes to', 900, [{ stated: 900, read: 20 }]],
])('below the last of two tables may stand %s', (_, stated, told) => {
  // 410 + 395 + 20 = 825, so 825 holds for the file although its own table reads 20.
  const lines = [cost(410), cost(395, { stated: 805, read: 805 }), cost(20, { stated, read: 20 })];
  expect(toldTotals(lines, lines)).toEqual(told);
});
