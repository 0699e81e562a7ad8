/*
 * Gives findUnreadTruckLines one line at a time against three costs already read, and checks
 * whether that line comes back.
 */
import type { ExpenseFileRow } from './expenseFileRow';
import { findUnreadTruckLines } from './findUnreadTruckLines';

const cost = (truckHint: string, total: number, unitPrice = total) =>
  ({ truckHint, total, unitPrice }) as ExpenseFileRow;
/**
 * Two rows rest on these amounts: 1,580,000 + 20,000 is the 1,600,000 of the total line, and
 * 118,000 is 100,000 plus its VAT of 18,000.
 */
const READ = [cost('T 103 DQC', 1_580_000, 3160), cost('T 103 DQC', 20_000), cost('T 816 DQV', 118_000)];

test.each([
  ['the line of a cost', '18/10/2026 T 103 DQC 500 3,160 1,580,000', false],
  ['what a truck comes to', 'Total T103DQC 1,600,000', false],
  ['a cost beside its VAT', 'T 816 DQV parking 100,000 18,000', false],
  ['a title with the number of a trip', 'T 816 DQV trip 1267, 18/10/2026', false],
  ['another cost of the same truck', '19/10/2026 T 816 DQV repair 75,000', true],
  ['a truck of which nothing was read', 'Job card 772 Reg. T 938 DBQ', true],
  ['a line without a truck', 'Payment received 6,000,000', false],
])('%s', (_, text, isUnread) => {
  expect(findUnreadTruckLines([text], READ)).toEqual(isUnread ? [text] : []);
});
