import { withCurrenciesOfTitles, withOwnCodes } from '@/records/documents/amounts/headCurrency';
import { headersIn } from '@/records/documents/columns/expenseHeaders';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';
import { parseExpenseRowsFromPlainText } from '@/records/documents/cost-texts/costsInText';
import { printedLines } from '@/records/documents/cost-texts/expenseText';
import { sentencesIn } from '@/records/documents/cost-texts/writtenLines';
import { CELL_BORDER } from '@/records/documents/entries/linePieces';
import { paidOnPaper } from '@/records/documents/own-accounts/paidOnPaper';
import { takenOffBalance } from '@/records/documents/own-accounts/takenOffDeposit';
import { OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { withCustomsSeals } from '@/records/documents/receipts/customsSeals';
import { withoutOldBalance } from '@/records/documents/receipts/oldBalance';
import { withPartOfEach } from '@/records/documents/receipts/partsPaid';
import { withDayOfFoot } from '@/records/documents/sheets/dayOfFoot';
import { withColumnsApart } from '@/records/documents/sheets/gluedColumns';
import { withDayWritten } from '@/records/documents/sheets/paperDay';
import { gridOfText } from '@/records/documents/sheets/printedColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { withBlanksAsCommas, withThousandsJoined } from '@/records/documents/sheets/spacedAmounts';
import { readWorkbook, textOfWorkbook, type WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import { withPlatesTurned } from '@/records/documents/truck-papers/turnedPlates';
import { atRatesOfPaper, rateOnPaper } from '@/records/documents/whole-file/ratesOnPaper';
import { linesUnread, plainWords } from '@/records/documents/whole-file/unreadTrucks';
import { plateNamedIn } from '../trucks/plates';
import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import { withFiguresTaken } from './entries/accountOfFigures';
import { withJobsJoined } from './entries/jobs';
import { withEntriesRead } from './entries/readEntries';
import { type ExpenseFileRow, saidOfPayer, withOddAsked } from './expenseFileRow';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { costsOfReceipts, paymentOfBill, withPaymentAsOne } from './receiptCosts';

function withUnread(rows: readonly ExpenseFileRow[], texts: readonly string[]): readonly ExpenseFileRow[] {
  const unread = linesUnread(texts, rows);
  return unread.length > 0 ? rows.map((row, at) => (at === 0 ? { ...row, unread } : row)) : rows;
}

/** Among the lines, "drawn on your deposit" may be said of only some. */
const HAS_AMOUNT = /\d,\d{3}|\b[1-9]\d{3,}/;

/** Whatever reads the lines, the foot of their paper tells what has paid them. */
function withFoot(rows: readonly ExpenseFileRow[], lines: readonly string[]): readonly ExpenseFileRow[] {
  const last = lines.findLastIndex((line) => HAS_AMOUNT.test(line));
  const foot = lines.flatMap((line, at) =>
    sentencesIn(line)
      .flatMap((said) => saidOfPayer(said) ?? (at > last && paidOnPaper(said, 0).isFromDeposit ? said : []))
      .map(plainWords),
  );
  const around = lines.filter((line) => plateNamedIn('', line) === '');
  const sum = rows.reduce((all, { total }) => all + total, 0);
  const balance = rows.length > 0 ? takenOffBalance(around, sum) : 0;
  return rows.map((row) => {
    const { letterhead = '' } = row;
    const left = foot.filter((line) => !plainWords(letterhead).includes(line));
    return {
      ...row,
      ...(left.length > 0 && { letterhead: [letterhead, ...left].join(' ').trim() }),
      ...(balance > 0 && { isTakenOff: true, balances: [balance] }),
    };
  });
}

const GROUPED = /\d,\d{3}/;
const BEGINS_SMALL = /(?<!\p{L})\p{Ll}/u;

/** A mail is signed below its lines: there stands whose it is, where a paper has its letterhead. */
function withSignature(rows: readonly ExpenseFileRow[], lines: readonly string[]): readonly ExpenseFileRow[] {
  const last = lines.findLastIndex((line) => GROUPED.test(line));
  const names = last < 0 ? [] : lines.slice(last + 1).filter((line) => line.trim() && !BEGINS_SMALL.test(line));
  return names.length > 0
    ? rows.map((row) => ({ ...row, letterhead: [row.letterhead, ...names].filter(Boolean).join(' ') }))
    : rows;
}

function costsInText(text: string): readonly ExpenseFileRow[] {
  return withFiguresTaken(withOddAsked(parseExpenseRowsFromPlainText(text), text), printedLines(text));
}

/** "1. T 977 DCF", with what was paid for in the next column */
const namesNothing = ({ description }: ExpenseFileRow) => !/\p{L}{3}/u.test(withoutPlate(description));

/** Without headings, words that begin in two places are no two columns: as lines, the same costs may all say what they were for. */
function withWordsOfLines(rows: readonly ExpenseFileRow[], text: string): readonly ExpenseFileRow[] {
  if (!rows.some(namesNothing)) return rows;
  const lines = costsInText(text);
  const areSame = lines.length === rows.length && lines.every(({ total }, at) => total === rows[at]?.total);
  const isClearer = !lines.some((line, at) => namesNothing(line) || (line.doubt && !rows[at]?.doubt));
  return areSame && isClearer ? lines : rows;
}

/** The table that a text shows, else its lines. */
function rowsOfLines(printed: readonly string[], name = ''): readonly ExpenseFileRow[] {
  const apart = withColumnsApart(printed);
  const lines = withJobsJoined(apart);
  const grid = lines === apart ? gridOfText(lines) : null;
  const text = lines.join('\n');
  const rows = grid ? withWordsOfLines(parseWorkbookExpenseRows([{ name: '', rows: grid }], name.trim()), text) : [];
  const read = withEntriesRead(rows.length > 0 ? rows : costsInText(text), printedLines(text), rows.length > 0);
  return withUnread(withFoot(read, lines), lines);
}

/** Of a PDF that only holds a picture, the words on its first page are read. */
async function readExpenseRowsFromPdfAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  const printed = withPlatesTurned(withCurrenciesOfTitles(withOwnCodes(await extractPdfTextLinesFromAsset(file))));
  // Beside commas, "3 500" is a count and a price.
  const lines = printed.some((line) => GROUPED.test(line))
    ? printed
    : withThousandsJoined(printed.map(withBlanksAsCommas));
  if (lines.length === 0) return costsInText(await ocrPdfFirstPageViaCanvas(file));
  const text = lines.join('\n');
  const costs = lines.map((line) => (rateOnPaper(line) ? '' : line));
  const rows = withPaymentAsOne(rowsOfLines(costs, file.name), text);
  // What was received between its lines went onto an account, and has paid none of them.
  const payment = rows.some(({ credits = [] }) => credits.length > 0) ? {} : paymentOfBill(text);
  const dated = withDayOfFoot(withPartOfEach(rows, text), lines);
  return atRatesOfPaper(
    dated.map((row) => ({ ...payment, ...row })),
    lines,
  );
}

/** The rows as lines, for a table without headings; the commas of a CSV file are their own. */
function textOf(workbook: readonly WorkbookSheet[], { name = '' }: PickedFileAsset): string {
  const isOfCommas = /\.csv$/i.test(name);
  const lines = workbook.flatMap(({ rows }) => {
    const headers = headersIn(rows);
    const ofDaysAt = (row: number) => headers.findLast(({ at }) => at < row)?.columns.date;
    return rows.map((row, at) => withDayWritten(row, ofDaysAt(at)).join(isOfCommas ? ',' : ' '));
  });
  return lines.join('\n');
}

/** Its rate is no cost. */
const withoutRate = (row: WorkbookSheet['rows'][number]) => (rateOnPaper(row.map(cellText).join(' ')) ? [] : row);

export async function readExpenseRowsFromFileAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  if (isPdfFile(file)) return readExpenseRowsFromPdfAsset(file);
  const printed = await readWorkbook(file);
  const workbook = printed.map((sheet) => ({ ...sheet, rows: sheet.rows.map(withoutRate) }));
  const lines = printed.flatMap(({ rows }) => rows.map((row) => row.map(cellText).join(' ')));
  return atRatesOfPaper(withDayOfFoot(rowsOfWorkbook(workbook, file), lines), lines);
}

const linesOfSheet = ({ rows }: WorkbookSheet) => rows.map((row) => row.map(cellText).filter(Boolean).join(' '));

/** A sheet of its own may take what the others come to off a deposit: it has sums, and no costs. */
function rowsOfWorkbook(workbook: readonly WorkbookSheet[], file: PickedFileAsset): readonly ExpenseFileRow[] {
  for (const sheet of workbook.length > 1 ? workbook : []) {
    const lines = linesOfSheet(sheet);
    if (lines.some((line) => plateNamedIn('', line))) continue;
    const rows = rowsOfSheets(
      workbook.filter((each) => each !== sheet),
      file,
    );
    const balance = takenOffBalance(
      lines,
      rows.reduce((sum, { total }) => sum + total, 0),
    );
    if (rows.length > 0 && balance > 0) return rows.map((row) => ({ ...row, isTakenOff: true, balances: [balance] }));
  }
  return rowsOfSheets(workbook, file);
}

function rowsOfSheets(workbook: readonly WorkbookSheet[], file: PickedFileAsset): readonly ExpenseFileRow[] {
  const written = textOfWorkbook(workbook);
  if (written) return withSignature(rowsOfLines(written, file.name), written);
  const text = textOf(workbook, file).split('\n');
  const jobs = withJobsJoined(text);
  if (jobs !== text) return rowsOfLines(jobs);
  const rows = parseWorkbookExpenseRows(workbook, file.name?.trim() ?? '');
  const hasColumns = workbook.some((sheet) => headersIn(sheet.rows).length > 0);
  const texts = workbook.flatMap((sheet) => sheet.rows.map((row) => row.map(cellText).filter(Boolean).join(' · ')));
  const read = rows.length > 0 || hasColumns ? rows : costsInText(text.join('\n'));
  const [sheet, another] = workbook.filter((each) => each.rows.length > 0);
  const lines = (sheet && !another ? sheet.rows : []).map((row) => row.join(CELL_BORDER));
  return withUnread(withFoot(withEntriesRead(read, lines, rows.length > 0), lines), texts);
}

const LONGEST_PRINTED = 2000;

/** `text` is what was recognised on a photographed statement. */
export async function readSupplierStatementRowsFromAsset(
  file: PickedFileAsset,
  read = '',
): Promise<readonly ExpenseFileRow[]> {
  if (!isPictureFile(file)) return readExpenseRowsFromFileAsset(file);
  const text = read.split(OCR_DOCUMENT_BREAK).map(withCustomsSeals).join(OCR_DOCUMENT_BREAK);
  const rows = costsOfReceipts(text, parseExpenseRowsFromPlainText(withoutOldBalance(text).text));
  const printed = text.slice(0, LONGEST_PRINTED);
  return withOddAsked(rows, text).map((row, at) => (at === 0 ? { ...row, printed } : row));
}
