import { utils, write } from '@e965/xlsx';
import { zipSync } from 'fflate';

import type { Bench } from './figures';

const LAST_ROW = 1_048_576;
const LINES = 20;

/** Measures a small workbook with a single cell in the last row, and one that would unpack to a gigabyte. */
const bench: Bench = async () => {
  const { readExpenseRowsFromFileAsset } = await import('@/records/documents/expenseFiles');
  const { readCustomerStatementSheets } = await import('@/records/documents/customerStatementFile');
  const { readBankStatementFromAsset } = await import('@/assistant/reconciliation/statementFile');
  const { readWorkbook } = await import('@/records/documents/workbookRows');
  const readers = {
    'reading all its cells': readWorkbook,
    'reading it as a bank statement': readBankStatementFromAsset,
    'reading it as a list of expenses': readExpenseRowsFromFileAsset,
    'reading it as a customer statement': (file: ReturnType<typeof asset>) =>
      readCustomerStatementSheets(file, () => false),
  };
  const stray = new File([strayCell()], 'stray.xlsx');
  const lines: (readonly [string, string])[] = [];
  for (const [label, read] of Object.entries(readers)) lines.push([label, await timeOf(() => read(asset(stray)))]);
  const bomb = new File([zipSync({ 'xl/worksheets/sheet1.xml': new Uint8Array(1_000_000_000) })], 'bomb.xlsx');
  const refusal = await timeOf(() => readWorkbook(asset(bomb)).catch(() => null));
  return {
    title: `A workbook of ${(stray.size / 1000).toFixed(0)} KB with one stray cell in row ${LAST_ROW}, in ms`,
    lines: [...lines, [`refusing ${(bomb.size / 1e6).toFixed(0)} MB that would unpack to 1 GB`, refusal]],
  };
};

const asset = (file: File) => ({ uri: '', name: file.name, file });

async function timeOf(work: () => Promise<unknown>): Promise<string> {
  const start = performance.now();
  await work();
  return (performance.now() - start).toFixed(0);
}

function strayCell(): ArrayBuffer {
  const rows = Array.from({ length: LINES }, (_, index) => [
    `2026-03-${String(index + 1).padStart(2, '0')}`,
    `Diesel INV-${index}`,
    // Consecutive numbers would be taken for line numbers.
    5000 + (index % 7) * 1350,
  ]);
  const sheet = utils.aoa_to_sheet([['Date', 'Description', 'Debit'], ...rows]);
  const address = `F${LAST_ROW}`;
  sheet[address] = { t: 's', v: '.' };
  sheet['!ref'] = `A1:${address}`;
  return write(utils.book_new(sheet), { type: 'array', bookType: 'xlsx', compression: true });
}

export default bench;
