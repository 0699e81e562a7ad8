import { getReportPictureCapturer } from '@/reports/sharing/reportPictureCapturer';
import { shareReportPicture } from '@/reports/sharing/reportPictures';

import { formatReadableCsv } from './csv';
import { shareReportCsv } from './csvShare';
import { safeExportFileBase } from './exportNames';
import type { ReportRow, ReportSection, ShareExportOptions } from './reportModel';
import { shareReportPdf } from './reportPdf';
import { shareReportXlsx } from './workbookShare';

export type RequestedFileFormat = 'pdf' | 'xlsx' | 'csv' | 'picture';

/** The kind of file that was shared, as the chat's replies name it. */
export type SharedFileFormat = 'PDF' | 'XLSX' | 'CSV' | 'picture';

export interface ReportTable extends ReportSection {
  /** Name of the sheet's tab, if it differs from the heading. */
  readonly sheet?: string;
}

/** Shares tables, and returns the format used. Pictures become a PDF if `GlobalReportPictureCapture` isn't mounted. */
export async function shareReportTables(
  title: string,
  tables: readonly ReportTable[],
  name: string,
  format: RequestedFileFormat,
  options: ShareExportOptions = {},
): Promise<SharedFileFormat> {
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
    await shareReportCsv(rows.map((row) => formatReadableCsv([row])).join('\r\n'), fileBase, `${title} CSV`);
    return 'CSV';
  }
  const isPicture = format === 'picture' && getReportPictureCapturer() !== null;
  await (isPicture ? shareReportPicture : shareReportPdf)(title, tables, fileBase, options);
  return isPicture ? 'picture' : 'PDF';
}
