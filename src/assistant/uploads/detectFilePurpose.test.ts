/*
 * Writes small workbooks in memory and checks which purpose `detectFilePurpose` finds for each.
 * The rows are built by functions that get the records of the talk started in the same test, so
 * their accounts, suppliers and invoices are ones that exist there. Every case uses the same file
 * name, so only the content can make the results differ.
 */
import { utils, write } from '@e965/xlsx';

import { accountWithRole } from '../../../review-service/records/accounts';
import { issueToken } from '../../../review-service/sessionTokens';
import { fastForward } from '../../../test/fastForward';
import { startTalk, type Talk } from '../../../test/talk';
import { detectFilePurpose } from './detectFilePurpose';

// The fixed clock stands about a week after the dates in the rows. With fake timers nothing that
// waits goes on by itself, which is why the call runs through `fastForward`.
jest.useFakeTimers({ now: new Date('2026-03-10T09:00:00Z') });

type Rows = readonly (readonly (string | number)[])[];

/**
 * The balances add up: 8000 - 1000 = 7000, then 7000 - 2000 = 5000. Changing one figure breaks
 * that chain.
 */
const LEDGER: Rows = [
  ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
  ['02/03/2026', 'KOPEL', '', 7000, 8000],
  ['03/03/2026', 'FEE', 1000, '', 7000],
  ['04/03/2026', 'FUNDI', 2000, '', 5000],
];

/** The content decides what a file is for, and not its name. */
test.each<[string, string, (records: Talk['side']['records']) => Rows]>([
  [
    'an own account, of which only the end is printed',
    'bank_statement',
    ({ bankAccounts: [account] }) => [[`A/C ****${account?.account_number?.slice(-4)}`], ...LEDGER],
  ],
  [
    'an own account without the zeros in front',
    'bank_statement',
    ({ bankAccounts: [account] }) => [['Acct', Number(account?.account_number)], ...LEDGER],
  ],
  [
    'two sides and no balance, beside names of suppliers',
    'bank_statement',
    ({ suppliers }) => [
      ['SN', 'TXN_DT', 'NARRATION', 'DR_AMT', 'CR_AMT'],
      ...suppliers
        .slice(0, 3)
        .map(({ supplier_name }, at) => [at + 1, '2026/03/02', `CHQ ${supplier_name}`, at ? 5000 : 0, at ? 0 : 9000]),
    ],
  ],
  [
    "the company's own invoices, beside trucks",
    'customer_invoice_statement',
    ({ invoices }) => [
      ['Habari, hizi tutalipa Ijumaa'],
      ['invoice', 'gari', 'kiasi'],
      ...invoices
        .slice(0, 3)
        .map(({ invoice_number, registration_number }) => [invoice_number, registration_number ?? '', 2_700_000]),
    ],
  ],
  [
    'what a customer has paid for trucks',
    'customer_expense',
    ({ customers: [customer] }) => [
      [customer?.customer_name ?? ''],
      ['Truck', 'Charge', 'TZS', 'Date'],
      ['T 742 DZG', 'Parking', 300_000, '02/03/2026'],
      ['T 876 DGX', 'Seal replacement', 25_000, '03/03/2026'],
    ],
  ],
  [
    'costs of trucks whose head names nobody',
    'expense',
    () => [
      ['Tarehe', 'Gari', 'Maelezo', 'Kiasi'],
      ['02/03/2026', 'T 103 DNG', 'Parking Tunduma', 25_000],
      ['02/03/2026', 'T 632 DFU', 'Kuziba pancha', 30_000],
    ],
  ],
])('a sheet with %s is for %s', async (_, purpose, rowsOf) => {
  // Must come first, because both the token and the rows are taken from this talk's records.
  const { side } = startTalk('Accountant');
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'purpose');
  // Each row is copied, because the rows are readonly and `aoa_to_sheet` is typed for arrays that
  // may change.
  const book = utils.book_new(utils.aoa_to_sheet(rowsOf(side.records).map((row) => [...row])), 'Sheet1');
  // The workbook's bytes travel in the `File` itself, so nothing is written to disk.
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'export.xlsx');
  expect(await fastForward(detectFilePurpose({ uri: '', name: 'export.xlsx', kind: 'excel', file }, token))).toBe(
    purpose,
  );
});
