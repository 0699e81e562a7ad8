import { runInSlices } from '@/core/actions/runInSlices';
import { bytesToBase64 } from './base64';
import type { ReportSheet } from './reportModel';
import { reportSheetContent } from './reportSheetCells';
import { cleanSheetName, uniqueSheetName } from './sheetNames';
import { createWorkbookWriter } from './workbookWriter';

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
    const { rows, columnWidths, dollarColumns } = yield* reportSheetContent(sheet);
    yield* workbook.add({
      name: uniqueSheetName(sheet.name, takenNames),
      rows,
      columnWidths,
      numberStyle: (column) => (dollarColumns.has(column) ? 'dollars' : 'amount'),
      frozenRows: sheet.freezeRows,
      hasFilter: sheet.autoFilter && rows.length > 1 && columnWidths.length > 0,
      links: sheet.hyperlinks?.map(({ r, c, targetSheet, tooltip }) => {
        const sheetName = cleanSheetName(targetSheet);
        return { row: r, column: c, sheetName, tooltip: tooltip || sheetName };
      }),
    });
  }
  return yield* workbook.finish();
}
