import { utils, write } from '@e965/xlsx';

import { pdfs } from '../../../test/platform/pdfText';
import { readBankStatementFromAsset } from './statementFile';
import { closingBalanceFromUpload, parseMoney } from './statementRows';

function workbook(rows: readonly (readonly unknown[])[]) {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows.map((row) => [...row])), 'Statement');
  return { uri: '', name: 'march.xlsx', file: new Blob([write(book, { type: 'array', bookType: 'xlsx' })]) };
}

const text = (content: string, name: string) => ({ uri: '', name, file: new Blob([content]) });

/** As office programs write it: the days since the end of 1899. */
const day = (date: string) => ({ t: 'n', v: Date.parse(date) / 86_400_000 + 25_569, z: 'yyyy-mm-dd' });

async function shortly(file: Parameters<typeof readBankStatementFromAsset>[0]) {
  const { lines } = await readBankStatementFromAsset(file);
  return lines.map(({ date, narration, debit, credit }) => `${date} ${narration} ${credit - debit}`);
}

it('reads the lines of a workbook below its head, with the days of its date cells', async () => {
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
  const csv = 'Date,Details,Amount,Balance\n03/25/2026,FEE,-1000,9000\n03/05/2026,KOPEL,"10,000",10000';
  expect(await shortly(text(csv, 'a.csv'))).toEqual(['2026-03-25 FEE -1000', '2026-03-05 KOPEL 10000']);
  const { lines } = await readBankStatementFromAsset(text(csv, 'a.csv'));
  expect(closingBalanceFromUpload(lines)).toBe(9000);
  const page =
    '<html><table><tr><td>Date</td><td>Details</td><td>Debit</td></tr>' +
    '<tr><td>3/5/26</td><td>FEE</td><td>1,000</td></tr></table></html>';
  expect(await shortly(text(page, 'a.xls'))).toEqual(['2026-05-03 FEE -1000']);
});

it.each([
  ['(500.00)', -500],
  ['500.00 DR', -500],
  ['TZS 1,500.50 CR', 1500.5],
  ['—', 0],
])('reads %s as %d', (cell, amount) => {
  expect(parseMoney(cell)).toBe(amount);
});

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
    'all three columns',
    `Date Details Debit Credit Balance\n05/03/2026 LEDGER FEE 1,000.00 0.00 9,000.00\n06/03/2026 IB FT FROM KOPEL - 2,500.00 11,500.00`,
  ],
])('tells money in from money out in a PDF by %s', async (_, content) => {
  pdfs.set('march.pdf', content);
  expect((await shortly({ uri: 'march.pdf' })).toSorted()).toEqual([
    '2026-03-05 LEDGER FEE -1000',
    '2026-03-06 IB FT FROM KOPEL 2500',
  ]);
});

it('refuses a PDF in which nothing tells', async () => {
  pdfs.set('march.pdf', '05/03/2026 LEDGER FEE 1,000.00\n06/03/2026 KOPEL 2,500.00');
  await expect(readBankStatementFromAsset({ uri: 'march.pdf' })).rejects.toThrow(/Sikuweza kujua pesa iliyoingia/);
});
