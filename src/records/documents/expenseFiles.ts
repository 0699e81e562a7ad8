import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import type { ExpenseFileRow } from './expenseFileRow';
import { headersIn } from './expenseHeaders';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { parseExpenseRowsFromPlainText } from './expenseText';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { gridOfText } from './printedColumns';
import { costsOfReceipts } from './receiptCosts';
import { readWorkbook, type WorkbookSheet } from './workbookRows';

/** Of a PDF that only holds a picture, the words on its first page are read. */
async function readExpenseRowsFromPdfAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  const lines = await extractPdfTextLinesFromAsset(file);
  const grid = gridOfText(lines);
  const rows = grid ? parseWorkbookExpenseRows([{ name: '', rows: grid }], file.name?.trim() ?? '') : [];
  if (rows.length > 0) return rows;
  return parseExpenseRowsFromPlainText(lines.length > 0 ? lines.join('\n') : await ocrPdfFirstPageViaCanvas(file));
}

/** Notes without any columns; the commas of a CSV file are their own. */
function textOf(workbook: readonly WorkbookSheet[], { name = '' }: PickedFileAsset): string {
  const isOfCommas = /\.csv$/i.test(name);
  const lines = workbook.flatMap(({ rows }) => rows.map((row) => row.join(isOfCommas ? ',' : ' ')));
  return lines.join('\n');
}

export async function readExpenseRowsFromFileAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  if (isPdfFile(file)) return readExpenseRowsFromPdfAsset(file);
  const workbook = await readWorkbook(file);
  const rows = parseWorkbookExpenseRows(workbook, file.name?.trim() ?? '');
  const hasColumns = workbook.some((sheet) => headersIn(sheet.rows).length > 0);
  return rows.length > 0 || hasColumns ? rows : parseExpenseRowsFromPlainText(textOf(workbook, file));
}

/** `text` is what was recognised on a photographed statement. */
export async function readSupplierStatementRowsFromAsset(
  file: PickedFileAsset,
  text = '',
): Promise<readonly ExpenseFileRow[]> {
  if (!isPictureFile(file)) return readExpenseRowsFromFileAsset(file);
  return costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
}
