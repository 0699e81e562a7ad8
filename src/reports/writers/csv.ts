import { fileStore } from '@/platform/fileStore';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { timeStampedFileName } from './exportNames';
import { shareLocalExportFile } from './fileHandoff';
import { reportCellText } from './reportModel';

/** The text of a cell; what a spreadsheet would run as a formula gets an apostrophe in front. */
export function spreadsheetText(value: unknown): string {
  const text = reportCellText(value);
  if (/^-?\d+(\.\d+)?$/.test(text.trim())) return text;
  return /^\s*[=+\-@]|^[\t\r]/.test(text) ? `'${text}` : text;
}

export function csvCell(value: unknown): string {
  return `"${spreadsheetText(value).replaceAll('"', '""')}"`;
}

export async function shareReportCsv(
  csvText: string,
  fileBase: string,
  dialogTitle?: string,
  { reportTitle, shareTarget }: ShareTitleOptions = {},
): Promise<void> {
  const location = await fileStore.write(timeStampedFileName(fileBase, '.csv'), csvText);
  await shareLocalExportFile(location, 'text/csv', 'csv', dialogTitle || 'CSV export', {
    reportTitle: reportTitle || fileBase,
    shareTarget,
  });
}
