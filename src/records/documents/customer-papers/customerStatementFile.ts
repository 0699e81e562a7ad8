import { ocrTextFromDocumentAsset } from '@/records/documents/documentText';
import { fileTitle, isPdfFile, isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { recognizeTextFromImageUri } from '@/records/documents/pictureText';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { withBlanksAsCommas } from '@/records/documents/sheets/spacedAmounts';
import { readWorkbook, textOfWorkbook } from '@/records/documents/sheets/workbookRows';
import { withEntries } from '@/records/invoices/customer-statements/customerStatementEntries';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { parseCustomerInvoiceStatementSheet } from '@/records/invoices/customer-statements/customerStatementSheet';
import { parseCustomerInvoiceStatementText } from '@/records/invoices/customer-statements/customerStatementText';
import { withHeadingsOfCells } from '@/records/invoices/customer-statements/headingsOfCells';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { invoicesUnread } from './unreadInvoices';

/** One sheet of a customer's statement, or all of its text. */
export interface StatementSheet {
  readonly name: string;
  readonly lines: readonly CustomerStatementLine[];
  /** What stands above its lines. */
  readonly head: string;
  /** The company's own invoices that it names, and that are none of its lines. */
  readonly unread: readonly string[];
  /** Its rows with a truck of which nothing was read. */
  readonly unreadRows: readonly string[];
}

const plain = (number: string) => number.toLowerCase().replace(/[^a-z\d]/g, '');

function sheetOf(
  name: string,
  table: readonly CustomerStatementLine[],
  texts: readonly string[],
  isOwnNumber: IsOwnNumber,
): StatementSheet {
  const own = [...new Set(texts.flatMap(invoiceNumbersIn).filter(isOwnNumber))];
  const unreadBy = (lines: readonly CustomerStatementLine[]) => {
    const read = new Set(lines.map(({ invoiceNumber }) => plain(invoiceNumber)));
    return own.filter((number) => !read.has(plain(number)));
  };
  const read = withEntries(table, texts, isOwnNumber);
  // Where more of our invoices stand beside the lines than in them, days or amounts were taken for numbers.
  const isMisread =
    unreadBy(read).length >= read.length && read.some(({ invoiceNumber }) => !isOwnNumber(invoiceNumber));
  const lines = isMisread ? withEntries([], texts, isOwnNumber) : read;
  const first = Math.min(...lines.map(({ rowIndex }) => rowIndex));
  return {
    name,
    lines,
    head: texts.slice(0, first - 1).join(' · '),
    unread: unreadBy(lines),
    unreadRows: invoicesUnread(texts, lines),
  };
}

/** The invoices on a customer's statement, by the sheets that have some; where none could be read, those that name some. */
export async function readCustomerStatementSheets(
  file: PickedFileAsset,
  isOwnNumber: IsOwnNumber,
): Promise<readonly StatementSheet[]> {
  const workbook = isPdfFile(file) || isPictureFile(file) ? [] : await readWorkbook(file);
  const printed = isPdfFile(file)
    ? await ocrTextFromDocumentAsset(file)
    : isPictureFile(file)
      ? await recognizeTextFromImageUri(file.uri, file.file)
      : textOfWorkbook(workbook)?.join('\n');
  if (printed !== undefined) {
    const text = withBlanksAsCommas(printed);
    const written = text.split(/\r?\n/).filter((line) => line.trim());
    return [sheetOf('', parseCustomerInvoiceStatementText(text, isOwnNumber), written, isOwnNumber)];
  }
  const title = fileTitle(file.name ?? '');
  const sheets = workbook.map(({ name, rows: written }) => {
    const parted = written.map((row) =>
      row.map((cell) => (typeof cell === 'string' ? withBlanksAsCommas(cell) : cell)),
    );
    const rows = withHeadingsOfCells(parted, isOwnNumber);
    const texts = rows.map((row) => row.map(cellText).filter(Boolean).join(' '));
    return sheetOf(
      name,
      parseCustomerInvoiceStatementSheet(rows, isOwnNumber, `${name} · ${title}`),
      texts,
      isOwnNumber,
    );
  });
  const read = sheets.filter(({ lines }) => lines.length > 0);
  return read.length > 0 ? read : sheets.filter(({ unread }) => unread.length > 0);
}
