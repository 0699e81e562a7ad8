/*
 * Runs small sheets through sheetsOfTransfers against three accounts, two in TZS and one in USD.
 * They cover an exchange, a list with the receiver's column first, and a plain statement that must
 * be refused.
 */
import { sheetsOfTransfers } from './betweenAccounts';

const ACCOUNTS = [
  { id: 'ops', account_name: 'HARBO operations', account_number: '06619236980', currency: 'TZS' },
  { id: 'usd', account_name: 'HARBO dollars', account_number: '03481764389', currency: 'USD' },
  { id: 'pay', account_name: 'SALARY ACCOUNT', account_number: '01502204118', currency: 'TZS' },
];

const linesOf = (...rows: readonly (readonly (string | number)[])[]) =>
  sheetsOfTransfers({ name: 'Deals', rows }, ACCOUNTS)?.map(({ accountId, rows: [, ...lines] }) => [accountId, lines]);

test('a list that names two accounts beside each line is that of the one that paid, in its own money', () => {
  const deals = [
    ['Deal', 'Date', 'Sold USD', 'Rate', 'Bought TZS', 'Debit account', 'Credit account'],
    ['FX26-1', '28/12/2026', 9000, 2605, 23_445_000, '03481764389', '06619236980'],
  ];
  // The total has no day and names no account, so it counts neither as a transfer nor as a missed
  // entry. 9000 × 2605 = 23,445,000 marks the exchange, and the dollar account paid 9000.
  expect(linesOf(...deals, ['Total', '', 9000, '', 23_445_000, '', ''])).toEqual([
    ['usd', [['28/12/2026', 'FX26-1 transfer to 06619236980 rate 2605', 9000]]],
  ]);
  const turned = [
    ['Date', 'To', 'From', 'Amount'],
    ['28/12/2026', '01502204118', '06619236980', 5_000_000],
  ];
  expect(linesOf(...turned)).toEqual([['ops', [['28/12/2026', 'transfer to 01502204118', 5_000_000]]]]);
});

test("an account's own statement stays as it is, whichever of its lines names another one", () => {
  const rows = [
    ['Account', 'Date', 'Details', 'Out'],
    ['06619236980', '28/12/2026', 'TRF TO 01502204118', 5_000_000],
    ['06619236980', '29/12/2026', 'FEE', 1000],
  ];
  // Each row has one account in a cell without letters; the narration doesn't count.
  expect(linesOf(...rows)).toBeUndefined();
});
