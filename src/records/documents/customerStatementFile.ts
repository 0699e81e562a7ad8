/*
 * Turns a customer's statement into sheets of invoice lines, each with the text above its first
 * invoice. A PDF or picture becomes plain text first and gives one nameless sheet, while a
 * workbook is read sheet by sheet. Both ways end in the same helper, which cuts the head out of
 * the texts by the row numbers of the lines.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import {
  type OwnNumberCheck,
  readCustomerStatementSheet,
} from '@/records/invoices/customer-statements/customerStatementSheet';
import { parseCustomerInvoiceStatementText } from '@/records/invoices/customer-statements/customerStatementText';
import { ocrTextFromDocumentAsset } from './documentText';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { recognizeTextFromImageUri } from './pictureText';
import { cellText } from './sheetCells';
import { readListWorkbook } from './workbookRows';

/** One sheet of a customer's statement, or the whole text of a PDF or picture. */
export interface StatementSheet {
  readonly name: string;
  readonly lines: readonly CustomerStatementLine[];
  /** The text above the first invoice. */
  readonly head: string;
}

function sheetOf(name: string, lines: readonly CustomerStatementLine[], texts: readonly string[]): StatementSheet {
  // Rows count from 1: if the first invoice is in row 4, the head is the three texts before it.
  // Without lines the minimum is Infinity, so the head is the whole text.
  const first = Math.min(...lines.map(({ rowIndex }) => rowIndex));
  return { name, lines, head: texts.slice(0, first - 1).join(' · ') };
}

/** Workbook sheets without invoices are left out. */
export async function readCustomerStatementSheets(
  file: PickedFileAsset,
  isOwnNumber: OwnNumberCheck,
): Promise<readonly StatementSheet[]> {
  if (isPdfFile(file) || isPictureFile(file)) {
    const text = isPdfFile(file)
      ? await ocrTextFromDocumentAsset(file)
      : await recognizeTextFromImageUri(file.uri, file.file);
    const written = text.split(/\r?\n/).filter((line) => line.trim());
    // Returned even if no invoice was found, unlike a workbook's sheet.
    return [sheetOf('', parseCustomerInvoiceStatementText(text, isOwnNumber), written)];
  }
  const sheets: StatementSheet[] = [];
  for (const { name, rows } of await readListWorkbook(file)) {
    // Empty rows stay as empty texts, or the row numbers of the lines would point to the wrong
    // place.
    const texts = rows.map((row) => row.map(cellText).filter(Boolean).join(' '));
    const lines = await runInSlices(readCustomerStatementSheet(rows, isOwnNumber));
    if (lines.length > 0) sheets.push(sheetOf(name, lines, texts));
  }
  return sheets;
}
