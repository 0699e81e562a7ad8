/*
 * Checks how a sheet with an account column is divided among the company's accounts. The table
 * runs small two-column-of-interest sheets through one helper, which returns either the lines per
 * account or the names left in doubt. The last test calls the function directly, because there the
 * currency comes from the amount columns.
 */
import { sheetsByAccount } from './accountColumn';

const account = (id: string, account_name: string, bank_name: string, currency = 'TZS') => ({
  id,
  account_name,
  bank_name,
  currency,
});
/**
 * Two TZS accounts share Benki ya Pwani, so "PWANI TZS" alone fits both "ops" and "pay".
 */
const ACCOUNTS = [
  account('ops', 'HARBO operations', 'Benki ya Pwani'),
  account('usd', 'HARBO dollars', 'Benki ya Pwani', 'USD'),
  account('pay', 'SALARY ACCOUNT', 'Benki ya Pwani'),
  account('qim', 'QIM collections', 'Kilimo Savings Bank'),
  account('dar', 'Petty cash Dar', 'Cash'),
];

/**
 * Doubts replace the lines in the result, each as its name with a question mark; "undefined"
 * stands for a sheet that was left whole.
 */
function apart(heading: string, called: readonly string[], said = '') {
  const rows = [['Date', 'Details', heading, 'In'], ...called.map((name, at) => ['30/12/2026', `line ${at}`, name, 5])];
  const { sheets, inDoubt } = sheetsByAccount({ name: 'Book', rows }, ACCOUNTS, said);
  const lines = sheets.map(({ accountId, rows: own }) => `${accountId}: ${own.slice(1).map((row) => row[1])}`);
  return inDoubt.length > 0 ? inDoubt.map((each) => `${each.called}?`) : lines;
}

// CRDB matches no account, which keeps even the KILIMO line in the undivided sheet.
test.each([
  ['BANK', ['Harbo ops', 'KILIMO', 'Harbo ops'], '', ['ops: line 0,line 2', 'qim: line 1']],
  ['Account', ['PWANI USD', 'Petty cash Dar'], '', ['usd: line 0', 'dar: line 1']],
  ['Benki', ['PWANI TZS', 'KILIMO'], '', ['PWANI TZS?']],
  ['Benki', ['PWANI TZS', 'KILIMO'], 'kilimo ni qim, pwani tzs ni ops. post zote', ['ops: line 0', 'qim: line 1']],
  // The banks of those who were paid.
  ['Bank', ['CRDB', 'KILIMO'], '', ['undefined: line 0,line 1']],
  ['Supplier bank', ['KILIMO', 'KILIMO'], '', ['undefined: line 0,line 1']],
  ['Remarks', ['Harbo ops', 'KILIMO'], '', ['undefined: line 0,line 1']],
])('the lines of a column %s with %j, said %j', (heading, called, said, lines) => {
  expect(apart(heading, called, said)).toEqual(lines);
});

test('the column of its currency tells which of two accounts a line has moved, and a closed one is no choice', () => {
  const closed = { ...account('old', 'HARBO carriers', 'Ziwa Commercial Bank'), status: 'inactive' };
  const rows = [
    ['Date', 'Details', 'Account', 'TZS', 'USD'],
    ['30/12/2026', 'Jengo', 'HARBO', 3_900_000, ''],
    ['30/12/2026', 'Umoja', 'HARBO', '', 2_600],
  ];
  // Both rows say "HARBO", so only the filled column parts them: 3,900,000 under TZS goes to
  // "ops", 2,600 under USD to "usd".
  const { sheets, inDoubt } = sheetsByAccount({ name: 'Book', rows }, [...ACCOUNTS, closed], '');
  expect(inDoubt).toEqual([]);
  expect(sheets.map(({ accountId, rows: own }) => [accountId, own[1]?.[1]])).toEqual([
    ['ops', 'Jengo'],
    ['usd', 'Umoja'],
  ]);
});
