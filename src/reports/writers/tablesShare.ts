import { reportPictureCapturer } from '@/reports/sharing/reportPictureCapturer';
import { shareReportPicture } from '@/reports/sharing/reportPictures';

import { csvLines } from './csv';
import { shareReportCsv } from './csvShare';
import { safeExportFileBase } from './exportNames';
import type { ReportRow, ReportSection, ShareExportOptions } from './reportModel';
import { shareReportPdf } from './reportPdf';
import { shareReportXlsx } from './workbookShare';

export type AskedFormat = 'pdf' | 'xlsx' | 'csv' | 'picture';

/** The kind of file that was shared, as the chat's replies name it. */
export type SharedFormat = 'PDF' | 'XLSX' | 'CSV' | 'picture';

export interface ReportTable extends ReportSection {
  /** Name of the sheet's tab, if it differs from the heading. */
  readonly sheet?: string;
}

/** Shares tables, and returns the format used. Pictures become a PDF if `GlobalReportPictureCapture` isn't mounted. */
export async function shareTables(
  title: string,
  tables: readonly ReportTable[],
  name: string,
  format: AskedFormat,
  options: ShareExportOptions = {},
): Promise<SharedFormat> {
  const fileBase = safeExportFileBase(name);
  if (format === 'xlsx') {
    const sheets = tables.map(({ heading, sheet = heading, rows }) => ({ name: sheet, rows }));
    await shareReportXlsx(sheets, fileBase);
    return 'XLSX';
  }
  if (format === 'csv') {
    const rows = tables.flatMap((table, place): readonly ReportRow[] =>
      place > 0 ? [[''], ...table.rows] : table.rows,
    );
    await shareReportCsv(rows.map((row) => csvLines([row])).join('\r\n'), fileBase, `${title} CSV`);
    return 'CSV';
  }
  const isPicture = format === 'picture' && reportPictureCapturer() !== null;
  await (isPicture ? shareReportPicture : shareReportPdf)(title, tables, fileBase, options);
  return isPicture ? 'picture' : 'PDF';
}
