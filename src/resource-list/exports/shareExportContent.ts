import { shareText } from '@/platform/textShare';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { CustomExportContent, ExportContent, ListExportFormat } from '@/resource-list/contract/listExport';
import { reportWriters } from '@/ui/lazy/reportWriters';

/** Phones limit the length of shared messages. Longer texts are shared as files. */
export const MAX_SHARED_TEXT_LENGTH = 100_000;

/** Writes the file in the requested format. Resolves when the share sheet has closed. */
export async function shareExportContent(
  content: ExportContent | CustomExportContent,
  format: ListExportFormat,
): Promise<void> {
  if ('share' in content) return content.share();
  if ('csv' in content) return shareCsv(content.title, content.csv);
  const { shareReportPdf, shareReportPicture, shareReportXlsx, shareReportXlsxZip, withTotals } =
    await reportWriters.load();
  const fileBase = safeExportFileBase(content.fileBase);
  if ('workbooks' in content) return shareReportXlsxZip(content.workbooks, fileBase);
  if ('sheets' in content) return shareReportXlsx(content.sheets, fileBase);
  const { title, tables, options } = content;
  if (format === 'xlsx') {
    const sheets = tables.flatMap(({ heading, sheet = heading, rows }) =>
      sheet === null ? [] : { name: sheet, rows },
    );
    return shareReportXlsx(sheets, fileBase);
  }
  if (format === 'picture') return shareReportPicture(title, tables, fileBase, options);
  const printed = tables.map(({ heading, rows }) => ({ heading, ...withTotals(rows) }));
  return shareReportPdf(title, printed, fileBase, options);
}

async function shareCsv(title: string, csv: string): Promise<void> {
  if (csv.length <= MAX_SHARED_TEXT_LENGTH && (await shareText(title, csv))) return;
  const { shareReportCsv } = await reportWriters.load();
  await shareReportCsv(csv, safeExportFileBase(title), title);
}
