import { fileStore } from '@/platform/fileStore';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { timeStampedFileName } from './exportNames';
import { shareLocalExportFile } from './fileHandoff';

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
