import { fileStore } from '@/platform/fileStore';
import { type ShareSheetOptions, shareSheet } from '@/platform/shareSheet';

export interface ShareableFile {
  readonly name: string;
  readonly mimeType: string;
  readonly bytes: Uint8Array;
  /** Opens the share sheet for this file after all. */
  share(): Promise<void>;
}

let kept: ShareableFile[] | null = null;

/**
 * Every finished file leaves the app here, either through the share sheet or to the caller of `collectExportedFiles`.
 */
export async function shareOrCollectFile(location: string, options: ShareSheetOptions): Promise<void> {
  if (!kept) return shareSheet.open(location, options);
  const name = location.slice(location.lastIndexOf('/') + 1);
  const mimeType = options.mimeType ?? 'application/octet-stream';
  const files = kept;
  const bytes = await fileStore.read(location);
  files.push({ name, mimeType, bytes, share: () => shareSheet.open(location, options) });
}

/**
 * Returns the files that an export makes instead of sharing them, such as for an e-mail. Files that another screen
 * finishes meanwhile are included too.
 */
export async function collectExportedFiles<Result>(
  makeThem: () => Promise<Result>,
): Promise<{ readonly result: Result; readonly files: readonly ShareableFile[] }> {
  const files: ShareableFile[] = [];
  kept = files;
  try {
    return { result: await makeThem(), files };
  } finally {
    kept = null;
  }
}

export function isCollectingFiles(): boolean {
  return kept !== null;
}
