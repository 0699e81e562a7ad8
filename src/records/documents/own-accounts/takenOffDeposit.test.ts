/*
 * Checks what the balances around a list of costs say about who has paid them: a deposit, a till
 * or nobody yet. Most cases build a small sheet, send it through parseWorkbookExpenseRows and look
 * at the flags, totals, balances or doubt of the rows that come back. One table skips the sheet
 * and hands bare lines with a sum to takenOffBalance. Each test builds its own rows, so none
 * depends on another.
 */
import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';
import { takenOffBalance } from './takenOffDeposit';

// The sign alone decides nothing: 9,000 less 2,500 is 6,500, and -9,000 plus 2,500 is -6,500, both
// a deposit that shrinks. Where 500 is left, a fill of 1,500 ends at -1,000, so that line is no
// longer covered.
test.each<[string, (string | number)[][], boolean[]]>([
  [
    'a deposit that each fill lowers',
    [
      ['', '', 9_000],
      ['T 103 DQC', 2_500, 6_500],
      ['T 104 DQC', 1_500, 5_000],
    ],
    [true, true],
  ],
  [
    'one that is used up on the way',
    [
      ['', '', 3_000],
      ['T 103 DQC', 2_500, 500],
      ['T 104 DQC', 1_500, -1_000],
    ],
    [true, false],
  ],
  [
    'a deposit that they write as less than nothing',
    [
      ['', '', -9_000],
      ['T 103 DQC', 2_500, -6_500],
      ['T 104 DQC', 1_500, -5_000],
    ],
    [true, true],
  ],
  [
    'a payment that leaves more than was owed',
    [
      ['', '', 1_000],
      ['T 103 DQC', 2_500, 3_500],
      ['Received', -6_000, -2_500],
      ['T 104 DQC', 1_500, -1_000],
      ['T 105 DQC', 2_000, 1_000],
    ],
    [true, true, false],
  ],
  [
    'a debt',
    [
      ['', '', 1_000],
      ['T 103 DQC', 2_500, 3_500],
      ['T 104 DQC', 1_500, 5_000],
    ],
    [false, false],
  ],
  [
    'a debt below nothing',
    [
      ['', '', -1_000],
      ['T 103 DQC', 2_500, -3_500],
      ['T 104 DQC', 1_500, -5_000],
    ],
    [false, false],
  ],
  [
    'a debt whose first charge sounds like money that a bank has paid out',
    [
      ['T 103 DQC road tax', 2_500, 3_500],
      ['T 104 DQC', 1_500, 5_000],
      ['T 105 DQC', 1_000, 6_000],
    ],
    [false, false, false],
  ],
])('%s tells what has paid the lines beside it', (_, lines, expected) => {
  // The index is the last digit of the day, so a case can have ten lines at most. An empty amount
  // must stay an empty cell, not 0.
  const rows = lines.map(([truck = '', amount = '', balance = 0], at) => [
    `2026-05-1${at}`,
    truck || 'Balance b/f',
    Number(amount) * 100 || '',
    Number(balance) * 100,
  ]);
  const read = parseWorkbookExpenseRows(
    [{ name: 'Sheet1', rows: [['Date', 'Truck', 'Amount', 'Balance'], ...rows] }],
    'statement.xlsx',
  );
  // The lengths must agree too, so an opening balance may not come back as a cost.
  expect(read.map(({ isTakenOff = false }) => isTakenOff)).toEqual(expected);
});

// 6,200,000 less 1,400,000 less 2,800,000 is 2,000,000; with 3,000,000 left the chain doesn't add
// up.
test.each([
  [['Deposit b/f | 14260000', 'Balance | 11460000'], true],
  [['Total 2,800,000', 'Less: prepaid balance (2,800,000)', 'Amount payable 0'], true],
  [['Taken from your deposit -2,800,000'], true],
  [['Deposit 05/12 | 6200000', 'Jobs to 23/12 | -1400000', 'Jobs to 29/12 | -2800000', 'Left | 2000000'], true],
  [['Deposit 05/12 | 6200000', 'Jobs to 23/12 | -1400000', 'Jobs to 29/12 | -2800000', 'Left | 3000000'], false],
  [['Previous balance due 5,600,000', 'Balance due 2,800,000'], false],
  [['Balance 2,800,000', 'VAT (exempt) 0'], false],
  [['Balance b/f 1,000,000', 'Balance 3,800,000'], false],
])('around costs of 2,800,000, %j says whether a deposit has paid them', (around, expected) => {
  expect(takenOffBalance(around, 2_800_000) > 0).toBe(expected);
});

// 15,000, 40,000 and 845,000 make 900,000, hence the doubt about "Towing".
test.each([
  ['Cash iliyobaki', [15_000, 40_000], [900_000, 845_000]],
  // It could as well be the total of all below it.
  ['Towing', [900_000, 15_000, 40_000, 845_000], undefined],
])('"Cash iliyokuwepo" above costs and "%s" below them leave costs of %j', (below, costs, balances) => {
  const rows = [
    ['Maelezo', 'Kiasi'],
    ['Cash iliyokuwepo', 900_000],
    ['Parking T 402 DAB', 15_000],
    ['Pancha T 744 DBK', 40_000],
    [below, 845_000],
  ];
  const read = parseWorkbookExpenseRows([{ name: 'Jumamosi', rows }], 'till.xlsx');
  expect(read.map(({ total }) => total)).toEqual(costs);
  expect(read[0]?.balances).toEqual(balances);
});

test('what lay in a till before its costs is none, where their total and the rest below come to it', () => {
  const rows = [
    ['Tarehe', 'Gari', 'Maelezo', 'Kiasi'],
    ['', '', 'Fedha iliyokuwepo asubuhi', 900_000],
    ['28/12/2026', 'T 402 DAB', 'Parking', 15_000],
    ['28/12/2026', 'T 744 DBK', 'Pancha', 40_000],
    ['', '', 'JUMLA KUU', 55_000],
    ['', '', 'Imebaki', 845_000],
  ];
  const read = parseWorkbookExpenseRows([{ name: 'Taslimu', rows }], 'till.xlsx');
  // 55,000 is the sum of both costs, and 900,000 less 55,000 is 845,000, so neither figure may
  // become a cost or raise a doubt.
  expect(read.map(({ total, doubt }) => [total, doubt])).toEqual([
    [15_000, undefined],
    [40_000, undefined],
  ]);
});
