import { runInSlices } from '@/core/actions/runInSlices';

import { bytesToBase64 } from './base64';
import { isReportAmount, type ReportSheet } from './reportModel';
import { reportSheetContent, type SheetCell, type SheetContent } from './reportSheetCells';
import { cleanSheetName, uniqueSheetName } from './sheetNames';
import type { CellStyle } from './workbookStyles';
import { createWorkbookWriter } from './workbookWriter';

/** In points. */
const LINE_HEIGHT = 15;

/** The bytes of an XLSX workbook. The screen stays usable while they are made. */
export function buildReportWorkbookBytes(sheets: readonly ReportSheet[]): Promise<Uint8Array<ArrayBuffer>> {
  return runInSlices(writeReportWorkbook(sheets));
}

export async function buildReportXlsxBase64(sheets: readonly ReportSheet[]): Promise<string> {
  return bytesToBase64(await buildReportWorkbookBytes(sheets));
}

function* writeReportWorkbook(sheets: readonly ReportSheet[]): Generator<void, Uint8Array<ArrayBuffer>> {
  const workbook = createWorkbookWriter();
  const takenNames = new Set<string>();
  const filled = sheets.filter((sheet) => sheet.rows.length > 0);
  if (filled.length === 0) yield* workbook.add({ name: 'Empty', rows: [['No data']], columnWidths: [10] });
  for (const sheet of filled) {
    const content = yield* reportSheetContent(sheet);
    const { rows, columnWidths, headings } = content;
    yield* workbook.add({
      name: uniqueSheetName(sheet.name, takenNames),
      rows,
      columnWidths,
      rowHeights: new Map([...headings.rows].map((row) => [row, headingHeight(rows[row] ?? [], columnWidths)])),
      ...cellStyles(sheet, content),
      frozenRows: sheet.freezeRows ?? (headings.main === null ? 0 : headings.main + 1),
      repeatedRow: headings.main,
      hasFilter: sheet.autoFilter && rows.length > 1 && columnWidths.length > 0,
      links: sheet.hyperlinks?.map(({ r, c, targetSheet, tooltip }) => {
        const sheetName = cleanSheetName(targetSheet);
        return { row: r, column: c, sheetName, tooltip: tooltip || sheetName };
      }),
    });
  }
  return yield* workbook.finish();
}

/** Some programs cut off the further lines of a heading that doesn't say how high it is. */
function headingHeight(cells: readonly SheetCell[], widths: readonly number[]): number {
  return LINE_HEIGHT * Math.max(...cells.map((cell, column) => countLines(String(cell), (widths[column] ?? 0) - 1)));
}

function countLines(text: string, width: number): number {
  if (text.length <= width) return 1;
  let lines = 1;
  let end = 0;
  for (const { length } of text.split(' ')) {
    if (end > 0 && end + length > width) {
      lines += 1;
      end = 0;
    }
    end += length + 1;
  }
  return lines;
}

function cellStyles({ rows }: ReportSheet, { dollarColumns, headings, boldRows }: SheetContent) {
  return {
    numberStyle(column: number, row: number): CellStyle {
      if (dollarColumns.has(column)) return boldRows.has(row) ? 'boldDollars' : 'dollars';
      return boldRows.has(row) ? 'boldAmount' : 'amount';
    },
    textStyle(row: number, column: number): CellStyle {
      if (headings.rows.has(row)) return 'header';
      if (isReportAmount(rows[row]?.[column])) return boldRows.has(row) ? 'boldAmountText' : 'amountText';
      return boldRows.has(row) ? 'bold' : 'plain';
    },
  };
}
