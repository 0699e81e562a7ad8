import { fileStore } from '@/platform/fileStore';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { safeExportFileName } from './exportNames';
import { shareLocalExportFile } from './fileHandoff';

/** Shares a printed PDF file under a readable name. Replaces an earlier file with the same name. */
export async function sharePrintedPdfWithFilename(
  pdfLocation: string,
  name: string,
  { reportTitle, shareTarget }: ShareTitleOptions = {},
): Promise<void> {
  const cleanName = safeExportFileName(name);
  const fileName = `${cleanName === 'export' ? 'report' : cleanName}.pdf`;
  const location = await fileStore.copy(pdfLocation, fileName);
  await shareLocalExportFile(location, 'application/pdf', 'pdf', fileName, {
    reportTitle: reportTitle || cleanName,
    shareTarget,
  });
}
