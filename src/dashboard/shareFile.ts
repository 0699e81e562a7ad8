import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import type { CustomExportContent, ExportContent } from '@/resource-list/contract/listExport';
import { shareExportContent } from '@/resource-list/exports/shareExportContent';

export type FileFormat = 'csv' | 'pdf' | 'xlsx';

const NAMES: Readonly<Record<FileFormat, string>> = { csv: 'CSV', pdf: 'PDF', xlsx: 'Excel' };

/** Creates a file and shares it. If that fails, an alert says so. */
export async function shareFile(format: FileFormat, content: ExportContent | CustomExportContent): Promise<void> {
  try {
    await shareExportContent(content, format);
  } catch (error) {
    await showAlert(NAMES[format], parseApiError(error, `Imeshindwa kutengeneza ${NAMES[format]}.`));
  }
}
