import { type ShareSheetOptions, shareSheet } from '@/platform/shareSheet';
import { restoreNativeChrome } from './nativeChrome';
import { isCollectingFiles, shareOrCollectFile } from './shareOrCollectFile';

/** Runs an action that opens a share sheet. Restores the normal screen layout before and after. */
export async function withNativeShareSheet<T>(action: () => Promise<T>): Promise<T> {
  restoreNativeChrome();
  try {
    return await action();
  } finally {
    restoreNativeChrome();
  }
}

/** Opens the system's share sheet for a file. Ends when the sheet has closed, even if the user cancelled. */
export function shareNativeFile(location: string, options: ShareSheetOptions = {}): Promise<void> {
  return withNativeShareSheet(async () => {
    if (!isCollectingFiles() && !(await shareSheet.isAvailable()))
      throw new Error('Sharing haijapatikana kwenye kifaa hiki.');
    try {
      await shareOrCollectFile(location, options);
    } catch (error) {
      if (!isShareSheetCancel(error)) throw error;
    }
  });
}

/** True for the error that some phones report when the user closes the share sheet. */
export function isShareSheetCancel(error: unknown): boolean {
  const text = error instanceof Error ? error.message : String(error ?? '');
  return /cancel|dismiss|did not share/i.test(text);
}
