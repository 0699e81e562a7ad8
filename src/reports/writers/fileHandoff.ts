import { fileStore } from '@/platform/fileStore';
import { shareNativeFile } from '@/reports/sharing/nativeShareSheet';
import {
  type ExportFileKind,
  resolveExportShareDialogTitle,
  type ShareTitleOptions,
} from '@/reports/sharing/shareTarget';

import { normalizeBase64 } from './base64';

/** Opens the share sheet for a finished file. Every export ends here. */
export function shareLocalExportFile(
  location: string,
  mimeType: string,
  fileKind: ExportFileKind,
  defaultTitle: string,
  titleOptions: ShareTitleOptions,
): Promise<void> {
  const dialogTitle = resolveExportShareDialogTitle({ ...titleOptions, fileKind, defaultTitle });
  return shareNativeFile(location, { mimeType, dialogTitle });
}

export async function shareAttachmentFromBase64(
  base64: string,
  fileName: string | null | undefined,
  mimeType?: string,
  { reportTitle, shareTarget }: ShareTitleOptions = {},
): Promise<void> {
  const name = (fileName || 'export').replace(/[/\\?%*:|"<>]/g, '_');
  const location = await fileStore.writeBase64(name, normalizeBase64(base64));
  await shareLocalExportFile(location, mimeType || 'application/octet-stream', 'attachment', name, {
    reportTitle: reportTitle || name,
    shareTarget,
  });
}
