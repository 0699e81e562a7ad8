/*
 * Gets the text out of a picked file and turns it into expense hints. The kind of file decides the
 * readers: one for a workbook, one for a picture, and three in a fixed order for a PDF. Each text
 * is parsed and merged into the hints so far, where earlier values win, until there is a price or
 * a total.
 */
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readPickedFileBase64 } from '@/platform/pickedFile';

import { extractPlainTextFromPdfAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import { type ExpenseDocumentHints, hasPriceOrTotal, mergeHints, parseExpenseDocumentHints } from './fuelFormHints';
import { isPdfFile, isSheetFile, type PickedFileAsset } from './pickedFile';
import { recognizeTextFromImageUri } from './pictureText';
import { type Cell, cellText } from './sheetCells';
import { readCellDate } from './sheetDates';
import { readWorkbook } from './workbookRows';

async function fetchExpensePdfTextFromApi(token: string, file: PickedFileAsset): Promise<string> {
  const body = { file_name: file.name ?? '', content_base64: await readPickedFileBase64(file) };
  const reply = await fetchAuthedResourcePost('/assistant/parse-expense-pdf', token, body, { onlyReads: true });
  // A reply without a usable text counts as empty, so the next reader is tried.
  return isJsonRecord(reply) ? fieldText(reply.text) : '';
}

/** Each label stays beside its value. */
async function readSheetText(file: PickedFileAsset): Promise<string> {
  const rows = (await readWorkbook(file)).flatMap((sheet) => sheet.rows);
  // A date label may stand in the same row or in the cell directly above.
  const isOfDay = (row: number, at: number) =>
    [rows[row], [rows[row - 1]?.[at]]].some((cells) =>
      cells?.some((cell) => /\b(?:date|tarehe)\b/i.test(cellText(cell))),
    );
  // Workbooks store dates as numbers.
  const textOf = (cell: Cell, row: number, at: number) =>
    (typeof cell === 'number' && isOfDay(row, at) && readCellDate(cell)) || cellText(cell);
  return rows
    .map((cells, row) =>
      cells
        .map((cell, at) => textOf(cell, row, at))
        .filter(Boolean)
        .join(' '),
    )
    .join('\n');
}

/** For a PDF, the server is asked first. The device continues only while price and total are both missing. */
export async function extractCustomerExpenseFromAsset(
  file: PickedFileAsset,
  token: string,
): Promise<{ readonly text: string; readonly hints: ExpenseDocumentHints }> {
  // Functions, not started reads, so that a later reader costs nothing unless it is needed.
  const readers = isSheetFile(file)
    ? [() => readSheetText(file)]
    : isPdfFile(file)
      ? [
          () => fetchExpensePdfTextFromApi(token, file),
          () => extractPlainTextFromPdfAsset(file),
          () => ocrPdfFirstPageViaCanvas(file),
        ]
      : [() => recognizeTextFromImageUri(file.uri, file.file)];
  // If server and device find the same text, it is kept once and not parsed again as a joined
  // text.
  const texts = new Set<string>();
  let hints: ExpenseDocumentHints = {};
  for (const read of readers) {
    if (hasPriceOrTotal(hints)) break;
    // A reader that fails counts as one that found nothing, and the hints so far stay.
    const text = (await read().catch(() => '')).trim();
    if (!text) continue;
    texts.add(text);
    hints = mergeHints(hints, parseExpenseDocumentHints(text));
  }
  const text = [...texts].join('\n');
  // The litres may be in one text and the price in another, so read them together.
  return { text, hints: texts.size > 1 ? mergeHints(hints, parseExpenseDocumentHints(text)) : hints };
}
