import { runInSlices } from '@/core/actions/runInSlices';
import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import type { ExpenseFileRow } from './expenseFileRow';
import { findTableHeaders } from './expenseHeaders';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { parseExpenseRowsFromPlainText } from './expenseText';
import { findUnreadTruckLines } from './findUnreadTruckLines';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { readTextTable } from './printedColumns';
import { readReceiptCosts } from './receiptCosts';
import { cellText } from './sheetCells';
import { readListWorkbook, type WorkbookSheet } from './workbookRows';

function withUnread(rows: readonly ExpenseFileRow[], texts: readonly string[]): readonly ExpenseFileRow[] {
  const unread = findUnreadTruckLines(texts, rows);
  return unread.length > 0 ? rows.map((row, at) => (at === 0 ? { ...row, unread } : row)) : rows;
}

async function rowsOfLines(lines: readonly string[], name = ''): Promise<readonly ExpenseFileRow[]> {
  const grid = readTextTable(lines);
  const rows = grid ? await runInSlices(parseWorkbookExpenseRows([{ name: '', rows: grid }], name.trim())) : [];
  return withUnread(rows.length > 0 ? rows : parseExpenseRowsFromPlainText(lines.join('\n')), lines);
}

/** If the PDF is a scan, reads the words on its first page. */
async function readExpenseRowsFromPdfAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  const lines = await extractPdfTextLinesFromAsset(file);
  return lines.length > 0
    ? rowsOfLines(lines, file.name)
    : parseExpenseRowsFromPlainText(await ocrPdfFirstPageViaCanvas(file));
}

/** For files without columns. The commas of a CSV file are part of the text. */
function textOf(workbook: readonly WorkbookSheet[], { name = '' }: PickedFileAsset): string {
  const isOfCommas = /\.csv$/i.test(name);
  const lines = workbook.flatMap(({ rows }) => rows.map((row) => row.join(isOfCommas ? ',' : ' ')));
  return lines.join('\n');
}

export async function readExpenseRowsFromFileAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  if (isPdfFile(file)) return readExpenseRowsFromPdfAsset(file);
  const workbook = await readListWorkbook(file);
  const rows = await runInSlices(parseWorkbookExpenseRows(workbook, file.name?.trim() ?? ''));
  const texts = workbook.flatMap((sheet) => sheet.rows.map((row) => row.map(cellText).filter(Boolean).join(' ')));
  return rows.length > 0 || workbook.some((sheet) => findTableHeaders(sheet.rows).length > 0)
    ? withUnread(rows, texts)
    : parseExpenseRowsFromPlainText(textOf(workbook, file));
}

/** `text` is what was recognised on a photographed statement. */
export async function readSupplierStatementRowsFromAsset(
  file: PickedFileAsset,
  text = '',
): Promise<readonly ExpenseFileRow[]> {
  if (!isPictureFile(file)) return readExpenseRowsFromFileAsset(file);
  return readReceiptCosts(text, parseExpenseRowsFromPlainText(text));
}
