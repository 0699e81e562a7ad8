import type { CustomerStatementLine } from '../invoices/customerStatementLines';
import { parseCustomerInvoiceStatementSheet } from '../invoices/customerStatementSheet';
import { parseCustomerInvoiceStatementText } from '../invoices/customerStatementText';
import { ocrTextFromDocumentAsset } from './documentText';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { recognizeTextFromImageUri } from './pictureText';
import { readWorkbook } from './workbookRows';

/** The invoices on a customer's statement. `text` is what a picture has been read as already. */
export async function readCustomerInvoiceStatementRowsFromAsset(
  file: PickedFileAsset,
  text = '',
): Promise<readonly CustomerStatementLine[]> {
  if (isPdfFile(file)) return parseCustomerInvoiceStatementText(await ocrTextFromDocumentAsset(file));
  if (!isPictureFile(file)) {
    return (await readWorkbook(file)).flatMap(({ rows }) => parseCustomerInvoiceStatementSheet(rows));
  }
  return parseCustomerInvoiceStatementText(text.trim() || (await recognizeTextFromImageUri(file.uri, file.file)));
}
