import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import type { ExpenseFileRow } from './expenseFileRow';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { parseExpenseRowsFromPlainText } from './expenseText';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { readWorkbook } from './workbookRows';

/** Of a PDF that only holds a picture, the words on its first page are read. */
async function readExpenseRowsFromPdfAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  const lines = await extractPdfTextLinesFromAsset(file);
  return parseExpenseRowsFromPlainText(lines.length > 0 ? lines.join('\n') : await ocrPdfFirstPageViaCanvas(file));
}

export async function readExpenseRowsFromFileAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  if (isPdfFile(file)) return readExpenseRowsFromPdfAsset(file);
  return parseWorkbookExpenseRows(await readWorkbook(file), file.name?.trim() ?? '');
}

/** `text` is what was recognised on a photographed statement. */
export async function readSupplierStatementRowsFromAsset(
  file: PickedFileAsset,
  text = '',
): Promise<readonly ExpenseFileRow[]> {
  return isPictureFile(file) ? parseExpenseRowsFromPlainText(text) : readExpenseRowsFromFileAsset(file);
}
