/*
 * Feeds small bank statements, built in memory as workbooks, plain texts, an HTML table or the
 * text of a PDF, through readBankStatementFromAsset and checks the lines, closing balance, account
 * and currency that come back. Workbooks and texts travel as a Blob in the asset, while the text
 * of a PDF is put into the shared pdfs map under the uri of the asset, so the map has to be filled
 * before the read. Many expectations go through shortly, which folds a line into one string with a
 * signed amount, so a fee misread as a deposit changes the text.
 */
import { utils, write } from '@e965/xlsx';

import { pdfs } from '../../../test/platform/pdfText';
import { readBankStatementFromAsset } from './statementFile';
import { closingBalanceFromUpload } from './statementRows';

/**
 * Copies the rows, since the tables of the tests are readonly and the sheet builder takes mutable
 * arrays.
 */
function workbook(rows: readonly (readonly unknown[])[]) {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows.map((row) => [...row])), 'Statement');
  return { uri: '', name: 'march.xlsx', file: new Blob([write(book, { type: 'array', bookType: 'xlsx' })]) };
}

const text = (content: string, name: string) => ({ uri: '', name, file: new Blob([content]) });

/** A date cell: the number of days since the end of 1899. */
const day = (date: string) => ({ t: 'n', v: Date.parse(date) / 86_400_000 + 25_569, z: 'yyyy-mm-dd' });

/**
 * Money out comes out below 0: a debit of 2500 ends in "-2500". A line whose side is unclear has 0
 * on both sides and would end in "0", so that case is checked on the lines themselves.
 */
async function shortly(file: Parameters<typeof readBankStatementFromAsset>[0]) {
  const { lines } = await readBankStatementFromAsset(file);
  return lines.map(({ date, narration, debit, credit }) => `${date} ${narration} ${credit - debit}`);
}

it('reads the lines of a workbook below its head, with the days of its date cells', async () => {
  // The VAT row has no day and must take 5 March from the row above. Date cells and the text
  // "06/03/2026" share a column, as do numbers and amounts written as text. The opening balance
  // and the total, 2500 + 450 = 2950, must not become lines.
  const file = workbook([
    ['CRDB BANK PLC'],
    ['Account No: 0150-1234-5678'],
    ['Value Date', 'Particulars', 'Withdrawals (TZS)', 'Deposits', 'Balance'],
    [day('2026-03-05'), 'Opening balance', '', '', 500_000],
    [day('2026-03-05'), 'TRANSFER TO NMB BANK', 2500, '', 497_500],
    ['', 'VAT (18%)', '450', '', 497_050],
    ['06/03/2026', 'FROM KOPEL', '', '1,000.50', 498_050.5],
    ['', 'Total', 2950, 1000.5, ''],
  ]);
  const { lines, metadata } = await readBankStatementFromAsset(file);
  expect(metadata).toMatchObject({ bankName: 'CRDB', accountNumber: '015012345678' });
  expect(closingBalanceFromUpload(lines)).toBe(498_050.5);
  expect(await shortly(file)).toEqual([
    '2026-03-05 TRANSFER TO NMB BANK -2500',
    '2026-03-05 VAT (18%) -450',
    '2026-03-06 FROM KOPEL 1000.5',
  ]);
});

it('reads days as the file writes them, newest first or with the month in front', async () => {
  // No month is 25, so "03/25/2026" puts the month first for the whole column, and "03/05/2026"
  // becomes 5 March. The newest line stands on top: 19000 - 1000 = 18000 is the closing balance,
  // although 19000 comes last in the file.
  const csv = 'Date,Details,Amount,Balance\n03/25/2026,FEE,-1000,18000\n03/05/2026,KOPEL,"10,000",19000';
  expect(await shortly(text(csv, 'a.csv'))).toEqual(['2026-03-25 FEE -1000', '2026-03-05 KOPEL 10000']);
  const { lines } = await readBankStatementFromAsset(text(csv, 'a.csv'));
  expect(closingBalanceFromUpload(lines)).toBe(18000);
  // Nothing here rules out the day in front, so "3/5/26" is 3 May.
  const page =
    '<html><table><tr><td>Date</td><td>Details</td><td>Debit</td></tr>' +
    '<tr><td>3/5/26</td><td>FEE</td><td>1,000</td></tr></table></html>';
  expect(await shortly(text(page, 'a.xls'))).toEqual(['2026-05-03 FEE -1000']);
});

it('reads a text with two bytes for each letter, which its bank calls .xls', async () => {
  const table = '\ufeffDate\tDetails\tDebit\n04/03/2026\tFEE\t1,000.00';
  const letters = Uint16Array.from(table, (letter) => letter.charCodeAt(0));
  expect(await shortly({ uri: '', name: 'march.xls', file: new Blob([letters]) })).toEqual(['2026-03-04 FEE -1000']);
});

const HEADINGS = ['Date', 'Description', 'Debit', 'Credit', 'Balance'];
/**
 * What several layouts below must all come to. With balances of 9000 and 14,000, the fee has to be
 * money out and the 5000 money in.
 */
const BOTH = ['2026-03-04 FEE -1000', '2026-03-05 KOPEL 5000'];

// Layouts that banks and offices really use. Misread, a fee becomes a deposit, or the number of a cheque becomes money.
it.each<[string, readonly (readonly unknown[])[], readonly string[]]>([
  [
    'a column that says DR or CR',
    [
      ['Txn Date', 'Chq No', 'Particulars', 'Amount', 'Dr/Cr', 'Book Balance'],
      [day('2026-03-04'), 11, 'FEE', 1000, 'DR', 9000],
      [day('2026-03-05'), '', 'KOPEL', 5000, 'CR', 14_000],
    ],
    BOTH,
  ],
  [
    'headings in two rows, the credit first',
    [
      ['Reference', 'Tarehe', 'Maelezo', 'Amount', '', 'Salio'],
      ['', '', '', 'Credit', 'Debit', ''],
      ['FT1', '04/03/2026', 'FEE', '', '1.000,00', '9.000,00'],
      ['FT2', '05/03/2026', 'KOPEL', '5.000', '', '14.000'],
    ],
    BOTH,
  ],
  [
    'only the balance to tell money in from money out',
    [
      ['Date', 'Details', 'Amount', 'Balance'],
      ['', 'Balance b/f', '', 10_000],
      [day('2026-03-04'), 'FEE', 1000, 9000],
      [day('2026-03-05'), 'KOPEL', 5000, 14_000],
    ],
    BOTH,
  ],
  [
    'its newest line first and the opening balance last',
    [
      ['Date', 'Details', 'Amount'],
      [day('2026-03-05'), 'KOPEL', 5000],
      [day('2026-03-04'), 'FEE', -1000],
      ['', 'Opening balance', ''],
    ],
    ['2026-03-05 KOPEL 5000', '2026-03-04 FEE -1000'],
  ],
  [
    'pages, their sums, a long narration and a fee that came back',
    [
      HEADINGS,
      ['03/25/2026', 'TOTAL KIBAHA', 1000, '', 9000],
      ['Page total', '', 1000, '', ''],
      HEADINGS,
      ['03/26/2026', 'IB FT FROM', '', 5000, 14_000],
      ['', 'KOPEL', '', '', ''],
      ['03/27/2026', 'FEE', 100, '', 13_900],
      ['03/27/2026', 'REVERSAL', -100, '', 14_000],
    ],
    [
      '2026-03-25 TOTAL KIBAHA -1000',
      '2026-03-26 IB FT FROM KOPEL 5000',
      '2026-03-27 FEE -100',
      '2026-03-27 REVERSAL 100',
    ],
  ],
  [
    'a wallet that names whom it paid and what for, and its sum',
    [
      ['Date & time', 'Type', 'To / From', 'Reason', 'Amount'],
      ['05/03/2026 10:12', 'RECEIVED', 'KOPEL', 'trip 12', 'TSh 5,000'],
      ['04/03/2026 08:30', 'SENT', 'JUMA', 'posho', 'TSh 1,000'],
      ['04/03/2026 08:10', 'SENT', 'FUNDI', 'pancha', 'TSh 2,000'],
      ['Total sent', '', '', '', 'TSh 3,000'],
    ],
    ['2026-03-05 KOPEL trip 12 5000', '2026-03-04 JUMA posho -1000', '2026-03-04 FUNDI pancha -2000'],
  ],
])('reads a sheet with %s', async (_, rows, lines) => {
  // Where the sheet has just an amount and a balance, the steps decide: 10,000 to 9000 makes the
  // fee -1000, and 9000 to 14,000 makes the other line +5000. A negative debit is money back: -100
  // under "Debit" lifts 13,900 to 14,000 and is read as +100. In "1.000,00" and "5.000" the dot
  // groups thousands.
  expect(await shortly(workbook(rows))).toEqual(lines);
});

it('reads each month on its sheet, behind a cover, and no line twice', async () => {
  const book = utils.book_new(utils.aoa_to_sheet([['NMB BANK PLC'], ['Account No', '20110023456']]), 'Cover');
  const months = { Feb: '2026-02-04', March: '2026-03-04', Copy: '2026-03-04' };
  for (const [name, date] of Object.entries(months)) {
    // March begins after the last day of Feb and so continues it. Copy has the same day as March,
    // which overlaps, and no account number of its own, so it is left out instead of doubling the
    // fee.
    utils.book_append_sheet(book, utils.aoa_to_sheet([HEADINGS, [day(date), 'FEE', 1000, '', 9000]]), name);
  }
  const file = { uri: '', file: new Blob([write(book, { type: 'array', bookType: 'xlsx' })]) };
  expect(await shortly(file)).toEqual(['2026-02-04 FEE -1000', '2026-03-04 FEE -1000']);
  const { metadata, leftOut } = await readBankStatementFromAsset(file);
  // The number stands on the cover alone. The months form one statement, and just then is the
  // cover's text used for its metadata.
  expect([metadata.accountNumber, leftOut]).toEqual(['20110023456', ['Copy']]);
});

it('keeps apart the accounts that a PDF has below each other, and those after which sheets are called', async () => {
  const heads = 'DATE DESCRIPTION WITHDRAWALS DEPOSITS BALANCE\n03-MAR BALANCE FORWARD';
  // Both accounts share one text, and each balance has to start anew: 90,000 + 5,000 = 95,000 in
  // TZS, then 40 + 68 = 108 in USD.
  pdfs.set(
    'both.pdf',
    `ACCOUNT 06619236980 TZS\n${heads} 90,000\n04-MAR KOPEL 5,000 95,000\nACCOUNT 03481764389 USD\n${heads} 40.00\n05-MAR TWIGA 68.00 108.00`,
  );
  const book = utils.book_new();
  for (const [name, amount] of Object.entries({ 'TZS 06619236980': 5000, 'USD 03481764389': 68 })) {
    const rows = [
      HEADINGS,
      [day('2026-03-04'), 'Opening', '', '', 9000],
      [day('2026-03-05'), 'TWIGA', '', amount, 9000 + amount],
    ];
    // Nothing stands above the headings, so the sheet's name is the one place that tells number
    // and currency. Both sheets have the same days; without different numbers the second would be
    // left out as a copy.
    utils.book_append_sheet(book, utils.aoa_to_sheet(rows), name);
  }
  for (const file of [
    { uri: 'both.pdf' },
    { uri: '', file: new Blob([write(book, { type: 'array', bookType: 'xlsx' })]) },
  ]) {
    // The first account found is the result itself and the second goes to others, whether they
    // came from one page or from two sheets.
    const { lines, metadata, others } = await readBankStatementFromAsset(file);
    expect([metadata.currency, lines.map(({ credit }) => credit)]).toEqual(['TZS', [5000]]);
    expect(others.map((other) => [other.metadata.currency, other.lines[0]?.credit])).toEqual([['USD', 68]]);
  }
});

it('reads a sheet without headings by its balances', async () => {
  // The cheque numbers 11 and 12 stand beside the amounts and must not be taken for money. The
  // balance rises from 9000 to 14,000, which fits the 5000 and not the 12.
  const rows = [
    ['x'],
    [day('2026-03-04'), 11, 'FEE', 1000, '', 9000],
    [day('2026-03-05'), 12, 'KOPEL', '', 5000, 14_000],
  ];
  expect(await shortly(workbook(rows))).toEqual(BOTH);
});

/**
 * The opening balance gives the first line something to be measured against: 10,000 - 1,000 =
 * 9,000, then 9,000 + 2,500 = 11,500. An empty column leaves no trace in the text, so a lone
 * amount doesn't show its side.
 */
const HEAD = 'CRDB BANK PLC\nOpening Balance 01/03/2026 10,000.00\nDate Value Date Details Debit Credit Balance\n';

it.each([
  [
    'the change of the balance',
    `${HEAD}05/03/2026 05/03/2026 LEDGER FEE 1,000.00 9,000.00\nPage 1 of 2\n06/03/2026 06/03/2026 IB FT FROM\nKOPEL 2,500.00 11,500.00`,
  ],
  [
    'the newest line first',
    `${HEAD}06 Mar 2026 IB FT FROM KOPEL 2,500.00 11,500.00\n05 Mar 2026 LEDGER FEE 1,000.00 9,000.00`,
  ],
  [
    'the change of the balance, behind a number',
    `${HEAD}1 05 Mar 2026 LEDGER FEE 1,000.00 9,000.00\n2 06 Mar 2026 IB FT FROM KOPEL 2,500.00 11,500.00`,
  ],
  [
    'all three columns',
    `Date Details Debit Credit Balance\n05/03/2026 LEDGER FEE 1,000.00 0.00 9,000.00\n06/03/2026 IB FT FROM KOPEL - 2,500.00 11,500.00`,
  ],
])('tells money in from money out in a PDF by %s', async (_, content) => {
  // In the first case the narration runs over two rows and must be joined, without the page number
  // before it. The last case has no opening balance, but "0.00" and "-" hold the place of the
  // empty column.
  pdfs.set('march.pdf', content);
  // Sorted, because one case lists its newest line first and all of them share this expectation.
  expect((await shortly({ uri: 'march.pdf' })).toSorted()).toEqual([
    '2026-03-05 LEDGER FEE -1000',
    '2026-03-06 IB FT FROM KOPEL 2500',
  ]);
});

it('leaves to a person what nothing tells, with the words of the file', async () => {
  pdfs.set('march.pdf', '05/03/2026 CHQ 12 1,000.00\n06/03/2026 KOPEL 2,500.00\n07/03/2026 LEDGER FEE 900.00');
  const { lines } = await readBankStatementFromAsset({ uri: 'march.pdf' });
  // Without headings or balances, the first two lines keep 0 on both sides and carry their size in
  // unclear, with the 12 of the cheque left in the words. The ledger fee is put on the debit side
  // by its narration.
  expect(lines).toMatchObject([
    { debit: 0, credit: 0, unclear: { size: 1000, words: '05/03/2026 CHQ 12 1,000.00' } },
    { debit: 0, credit: 0, unclear: { size: 2500, words: '06/03/2026 KOPEL 2,500.00' } },
    { debit: 900, credit: 0 },
  ]);
});
