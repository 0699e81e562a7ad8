/*
 * Reads one wallet sheet into cost lines and checks both treatments of its charges: as separate
 * daily costs, or inside each cost.
 */
import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';

import { withFeesApart, withFeesWithin } from './feesApart';

test("what a wallet's balance has fallen by beside its costs is a cost of its own, and on a seller's statement a part of each", () => {
  // Each balance falls by amount plus charge: 500,000 - 20,000 - 300 = 479,700.
  const rows = [
    ['Date', 'Recipient', 'Reason', 'Amount', 'Charges', 'Balance'],
    ['', '', 'Balance B/F', '', '', 500_000],
    ['28/04/2026', 'Jackson', 'parking T123ABC', -20_000, -300, 479_700],
    ['28/04/2026', 'Agnes', 'pancha T124ABC', -45_000, -1000, 433_700],
    ['29/04/2026', 'Kariakoo', 'photocopy', -15_000, -250, 418_450],
  ];
  const read = parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], 'Wallet.xlsx');
  // Fees come after all costs, summed by day: 300 + 1000 gives 1300 for 28 April.
  expect(withFeesApart(read).map(({ expenseDate, total }) => `${expenseDate} ${total}`)).toEqual([
    '2026-04-28 20000',
    '2026-04-28 45000',
    '2026-04-29 15000',
    '2026-04-28 1300',
    '2026-04-29 250',
  ]);
  expect(withFeesWithin(read).map(({ total }) => total)).toEqual([20_300, 46_000, 15_250]);
});
