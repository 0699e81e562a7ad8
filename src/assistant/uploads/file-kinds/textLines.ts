/*
 * Gives the contents of an upload as text lines: a workbook goes through its filled rows, any
 * other kind through text recognition. A failure to read is not caught here and reaches the
 * caller.
 */
import type { UploadedFile } from '@/assistant/uploads/upload';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { readWorkbook, type SheetCell } from '@/records/documents/sheets/workbookRows';

type Row = readonly SheetCell[];

/** Of all sheets of a workbook */
export async function filledRowsOf(file: UploadedFile): Promise<readonly Row[]> {
  const sheets = await readWorkbook(file);
  // Blank rows drop out and the sheets run together, so an index here is not a row number in the
  // sheet.
  return sheets.flatMap(({ rows }) => rows).filter((row) => row.some((cell) => cellText(cell)));
}

export const textOfRow = (row: Row): string => row.map(cellText).filter(Boolean).join(' ');

/** What stands in any file, line by line. */
export async function textLinesOf(file: UploadedFile): Promise<readonly string[]> {
  if (file.kind === 'excel') return (await filledRowsOf(file)).map(textOfRow);
  return (await recognizeDocumentTextFromAsset(file)).split('\n');
}
