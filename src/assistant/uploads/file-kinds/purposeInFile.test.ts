/*
 * Builds small workbooks out of the records of a started talk and checks which purpose
 * purposeInFile gives to them. A case consists of a title, the purpose expected and a function
 * that turns the records into rows, so that names, account numbers and invoice numbers in a sheet
 * can be ones that the books know. The rows are written as real xlsx bytes and read back by the
 * code under test, which looks up banks, suppliers, customers and invoices with a token. Since
 * purposeInFile returns at the first check that fits, a case also guards the order of those
 * checks: a new rule placed early can change the answer for sheets further down the table.
 */
import { utils, write } from '@e965/xlsx';

import { accountWithRole } from '../../../../review-service/records/accounts';
import { issueToken } from '../../../../review-service/sessionTokens';
import { fastForward } from '../../../../test/fastForward';
import { startTalk, type Talk } from '../../../../test/talk';
import { purposeInFile } from './purposeInFile';

// The clock stands still at a day shortly after those written in the sheets, before any talk
// starts or token is issued. The bills of the office are looked up around businessDay(), so with
// the real date the cases about rent and cleaning would depend on when the tests run. At 09:00 UTC
// it is 10 March from UTC-9 to UTC+14, whatever the zone of the machine. Timers are faked along
// with the date, so nothing that waits on one goes on by itself.
jest.useFakeTimers({ now: new Date('2026-03-10T09:00:00Z') });

/**
 * Rows may differ in length: a title is a row of one cell above a table of several. Numbers become
 * numeric cells and strings text cells, so the days written here are text, day first, as
 * "28/02/2026" in one of the cases shows. An empty string keeps the place of a blank cell; without
 * it the amounts behind it would move into the wrong column.
 */
type Rows = readonly (readonly (string | number)[])[];

/**
 * The balances bear out the amounts: 8,000 - 1,000 = 7,000, and 7,000 - 2,000 = 5,000, with money
 * on both sides. Change an amount only together with the balances from there on, or the proof
 * breaks. Each line has its day, so areAddedUp can't take the last column for amounts with their
 * total below. The first two cases share these rows and differ only in the line above them, which
 * gives the account by its last four digits or as a number that has lost its leading zeros.
 */
const LEDGER: Rows = [
  ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
  ['02/03/2026', 'KOPEL', '', 7000, 8000],
  ['03/03/2026', 'FEE', 1000, '', 7000],
  ['04/03/2026', 'FUNDI', 2000, '', 5000],
];

/** What stands in a file tells what it is for, whatever it is called. */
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
    "a driver's wallet in money that no account has",
    'expense',
    () => [
      ['Mobile wallet', 'Currency: ZMW'],
      ['Date', 'Transaction', 'Out', 'In', 'Balance'],
      ['02/03/2026', 'Toll plaza Kapiri T 948 DHV', 320, '', 2880],
      ['03/03/2026', 'Received from office', '', 500, 3380],
      ['04/03/2026', 'Transaction fee', 5, '', 3375],
    ],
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
    'payments of invoices of several customers, and no account number',
    'bank_statement',
    ({ invoices }) => [
      ['Posting', 'Text', 'Amount'],
      ...[...new Map(invoices.map((invoice) => [invoice.customer_name, invoice])).values()]
        .slice(0, 3)
        .map(({ customer_name, invoice_number }) => ['02/03/2026', `${customer_name} ${invoice_number}`, 2_700_000]),
      ['03/03/2026', 'SERVICE FEE', -28_500],
    ],
  ],
  [
    'invoices of several customers, on the days on which they were made',
    'customer_invoice_statement',
    ({ invoices }) => [
      ['Day', 'Customer and number', 'Amount'],
      ...[...new Map(invoices.flatMap((each) => (each.status === 'paid' ? [] : [[each.customer_name, each]]))).values()]
        .slice(0, 3)
        .map((each) => [each.invoice_date, `${each.customer_name} ${each.invoice_number}`, 2_700_000]),
    ],
  ],
  [
    'what was billed and paid, with a balance that closes',
    'supplier_statement',
    () => [
      ['Date', 'Doc', 'Maelezo', 'Ankara', 'Malipo', 'Salio'],
      ['02/03/2026', 'A 881', 'Air hose', 72_000, '', 72_000],
      ['03/03/2026', 'A 884', 'Clutch plate', 350_000, '', 422_000],
      ['04/03/2026', 'R 410', 'Cheque', '', 400_000, 22_000],
    ],
  ],
  [
    'an order of fuel, whose number stands beside its day',
    'supplier_statement',
    ({ suppliers }) => [
      ['FUEL ORDER No. 0442, 02/03/2026'],
      [`Station: ${suppliers.find(({ supplier_name }) => supplier_name.includes(' '))?.supplier_name}`],
      ['Truck', 'Driver', 'Litres'],
      ['T 977 DCF', 'Rashid', 300],
      ['T 671 DXT', 'Omary', 200],
    ],
  ],
  [
    'what a trip has cost, below the name of its customer',
    'expense',
    ({ customers: [customer] }) => [
      [`Safari ya T 103 DQC, ${customer?.customer_name}`],
      ['Tarehe', 'Maelezo', 'Kiasi'],
      ['02/03/2026', 'Parking', 25_000],
      ['03/03/2026', 'Weighbridge', 30_000],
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
    "a customer's payments into an own account, of which something was taken off",
    'customer_invoice_statement',
    ({ bankAccounts: [account], invoices }) => [
      [`Paid into ${account?.account_number}, value date 28/02/2026`],
      ['Invoice', 'Invoice date', 'Gross', 'Deduction', 'Net'],
      ...invoices
        .filter(({ customer_name }) => customer_name === invoices[0]?.customer_name)
        .slice(0, 3)
        .map(({ invoice_number }, at) => [invoice_number, '16/02/2026', 4600, at ? 0 : 100, at ? 4600 : 4500]),
    ],
  ],
  [
    "a customer's payments of transport, with the trucks and what was owed beside what was paid",
    'customer_invoice_statement',
    ({ bankAccounts: [account], customers: [customer], invoices }) => [
      [`${customer?.customer_name} STEEL & PIPES`],
      [`Your account ${account?.account_number}`],
      ['Invoice', 'Inv. date', 'Description', 'Invoice amount', 'Paid now'],
      ...invoices
        .filter(({ customer_name }) => customer_name === invoices[0]?.customer_name)
        .slice(0, 3)
        .map(({ invoice_number }, at) => [
          invoice_number,
          '16/02/2026',
          'Transport T 103 DQC',
          4600 + at * 700,
          4600 + at * 700,
        ]),
      ['Bank charges are borne by us.'],
      ['Prepared by: T. Urio'],
    ],
  ],
  [
    'the last digits of invoices, below the first word of a customer',
    'customer_invoice_statement',
    ({ customers: [customer] }) => [
      [`${customer?.customer_name.split(' ')[0]} malipo`],
      ['inv', 'gari', 'kiasi'],
      ['271', 'T 744 DBK', 2_700_000],
      ['283', 'T 504 DWS', 3_900_000],
    ],
  ],
  [
    'the fuel of all stations of a company',
    'supplier_statement',
    ({ suppliers }) => [
      [
        suppliers
          .find(({ supplier_name }) => supplier_name.includes('Petroleum'))
          ?.supplier_name.split(' ')
          .slice(0, 2)
          .join(' ') ?? '',
      ],
      ['Date', 'Station', 'Product', 'Amount'],
      ['02/03/2026', 'ISAKA', 'DIESEL', 459_750],
      ['03/03/2026', 'TUNDUMA', 'DIESEL', 613_000],
    ],
  ],
  [
    "a customer's payments into an own account, of which the bank has taken one back",
    'bank_statement',
    ({ bankAccounts: [account], invoices: [invoice] }) => [
      ['Account No', account?.account_number ?? ''],
      ['Date', 'Description', 'Debit', 'Credit'],
      ['02/03/2026', `EFT ${invoice?.invoice_number}`, '', 4600],
      ['02/03/2026', `REVERSAL EFT ${invoice?.invoice_number}`, 4600, ''],
      ['03/03/2026', `EFT 2 ${invoice?.invoice_number}`, '', 4600],
    ],
  ],
  [
    "a customer's book of what it owes, with the account that it pays into",
    'customer_invoice_statement',
    ({ bankAccounts: [account], invoices }) => [
      [`Payable to ${account?.account_number}`],
      ['Date', 'Entry', 'Paid', 'Billed', 'Owed'],
      ...invoices
        .filter(({ customer_name }) => customer_name === invoices[0]?.customer_name)
        .slice(0, 3)
        .map(({ invoice_number, invoice_date }, at) => [invoice_date, invoice_number, '', 4600, 4600 * (at + 1)]),
      ['09/03/2026', 'TT', 9200, '', 4600],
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
    "a wallet's payments for trucks",
    'bank_statement',
    () => [
      ['Time', 'Details', 'Paid In', 'Withdrawn', 'Balance'],
      ['02/03/2026', 'Funds received from HARBO', 900_000, '', 1_000_000],
      ['02/03/2026', 'Send money to JACKSON - posho T 103 DQC', '', 150_000, 850_000],
      ['03/03/2026', 'Send money to HAMISI - posho T 816 DQV', '', 120_000, 730_000],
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
  [
    'what somebody has sent into an own account, without balances',
    'bank_statement',
    ({ bankAccounts: [account], customers: [customer] }) => [
      [`Inward credits ${account?.account_number}`],
      ['Time', 'Sender', 'Sum', 'Note'],
      ['02/03/2026', customer?.customer_name ?? '', 7_450_000, 'PAYMENT'],
      ['03/03/2026', 'MKUMBO IBRAHIM', 250_000, 'REFUND'],
    ],
  ],
  [
    'what several customers have paid for invoices into an own account',
    'bank_statement',
    ({ bankAccounts: [account], invoices }) => [
      [`Credited to ${account?.account_number}`, '02/03/2026'],
      ['Ref', 'Customer', 'Details', 'Amount'],
      ...[...new Map(invoices.map((invoice) => [invoice.customer_name, invoice])).values()]
        .slice(0, 3)
        .map(({ customer_name, invoice_number }, at) => [`IR${at}`, customer_name, invoice_number, 2_700_000]),
      ['', 'Total', '', 8_100_000],
    ],
  ],
  [
    'what was sent to a supplier and others, and no account',
    'bank_statement',
    ({ suppliers: [supplier] }) => [
      ['Executed', 'Payee', 'Sum', 'State'],
      ['02/03/2026', supplier?.supplier_name ?? '', 3_000_000, 'DONE'],
      ['03/03/2026', 'TANESCO', 220_000, 'DONE'],
    ],
  ],
  [
    'suppliers and amounts, below a title that says nothing of an account',
    'bank_statement',
    ({ suppliers }) => [
      ['SUPPLIER PAYMENTS'],
      ['Date', 'Name', 'Sum'],
      ...suppliers.slice(0, 3).map(({ supplier_name }, at) => ['02/03/2026', supplier_name, 3_000_000 + at]),
    ],
  ],
  [
    'suppliers and what they are owed',
    'expense',
    ({ suppliers }) => [
      ['Madeni'],
      ['Date', 'Name', 'Sum'],
      ...suppliers.slice(0, 3).map(({ supplier_name }, at) => ['02/03/2026', supplier_name, 3_000_000 + at]),
    ],
  ],
  [
    'the bills of the office, and when they were paid',
    'expense',
    () => [
      ['Bill', 'Amount', 'Date paid'],
      ['Rent office', 1_800_000, '2 Mar'],
      ['Cleaning', 350_000, 'not yet'],
    ],
  ],
  [
    'the bills of the office, below the account that has paid them',
    'expense',
    ({ bankAccounts: [account] }) => [
      [`Paid from ${account?.account_number}`],
      ['Bill', 'Details', 'Amount', 'Date paid'],
      ['RENT OFFICE', 'Rent', 1_800_000, '02/03/2026'],
      ['OFFICE CLEANING', 'Cleaning', 350_000, '02/03/2026'],
    ],
  ],
  [
    'both sides of an account above lines that only went out',
    'bank_statement',
    () => [
      ['Receipt', 'Completed', 'Details', 'Withdrawn', 'Paid in'],
      ['RK1', '02/03/2026', 'AMANI', 150_000, ''],
      ['RK2', '03/03/2026', 'ZAINABU', 50_000, ''],
    ],
  ],
  [
    'trucks, days and amounts of which nothing says what for',
    'expense',
    () => [
      ['Na.', 'Horse', 'Siku', 'TZS'],
      [1, 'T 103 DNG', '02/03/2026', 5_000],
      [2, 'T 632 DFU', '03/03/2026', 5_000],
    ],
  ],
  [
    'days of work at the same rate, whose sums lead on by chance',
    'expense',
    () => [
      ['Vibarua'],
      ['Tarehe', 'Jina', 'Siku', 'Kwa siku', 'Jumla'],
      ['07/03/2026', 'Shabani', 5, 12_000, 60_000],
      ['07/03/2026', 'Musa', 4, 12_000, 48_000],
      ['07/03/2026', 'Rajabu', 3, 12_000, 36_000],
      ['07/03/2026', 'Kulwa', 4, 12_000, 48_000],
      ['', 'Jumla', '', '', 192_000],
    ],
  ],
  [
    "a customer's payments into an own account, one of which leads on from another",
    'customer_invoice_statement',
    ({ bankAccounts: [account], invoices }) => [
      [`Paid into ${account?.account_number}`],
      ['Your invoice', 'Invoice date', 'Amount', 'Paid now'],
      ...invoices
        .filter(({ customer_name }) => customer_name === invoices[0]?.customer_name)
        .slice(0, 4)
        .map(({ invoice_number }, at) => [
          invoice_number,
          '16/02/2026',
          [3900, 4900, 2600, 3900][at] ?? 0,
          [3900, 4900, 1300, 3900][at] ?? 0,
        ]),
    ],
  ],
])('a sheet with %s is for %s', async (_, purpose, rowsOf) => {
  // The same records fill the sheet and supply the account for the token. A record that is absent
  // doesn't throw in most of the row functions: optional chaining leaves "undefined" in a text or
  // a blank cell, so the sheet silently loses its hint and the case may fail only at the
  // expectation, with a purpose that seems unrelated. Look at the records first when that happens.
  const { side } = startTalk('Accountant');
  // The role matters to the result. purposeInFile takes an empty list where banks, suppliers or
  // customers can't be loaded, so a role that may not see them would bring no error but another
  // purpose. The own invoice numbers have no such fallback: a failure there rejects the whole
  // call. Keep the role the same as that of the talk above.
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'purpose');
  // The rows are copied because Rows is readonly and the library's types ask for arrays that can
  // be changed. Where the table starts follows from the cells: a row needs three filled ones and a
  // figure of at least 100. With an account line above LEDGER, that line has too few cells and the
  // headings have no figure, so the first entry is at index 2, and the two rows before it count as
  // what stands above.
  const book = utils.book_new(utils.aoa_to_sheet(rowsOf(side.records).map((row) => [...row])), 'Sheet1');
  // All cases share one file name that says nothing, because purposeInFile adds the name, without
  // its ending, to the text above the lines. A name such as "imprest.xlsx" would match OF_IMPREST
  // and could make an expense of a sheet whose cells say otherwise. Written as an array, the
  // workbook comes as bytes that a File can hold.
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'export.xlsx');
  // The kind is given here and not read from the name: 'excel' makes isList true at once, so these
  // cases don't test how entries are counted on paper. As an example of the order of checks, the
  // wallet in ZMW has balances that close, 2,880 + 500 = 3,380 and 3,380 - 5 = 3,375, yet its
  // currency makes it an expense before any balance can make it a bank statement. The day
  // labourers' sums add up to 192,000 in a row without a day, so areAddedUp drops the statement
  // read from them. A null answer fails too, as each case expects a purpose.
  expect(await fastForward(purposeInFile({ uri: '', name: 'export.xlsx', kind: 'excel', file }, token))).toBe(purpose);
});
