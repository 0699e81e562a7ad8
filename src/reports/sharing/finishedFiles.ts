import { fileStore } from '@/platform/fileStore';
import { type ShareSheetOptions, shareSheet } from '@/platform/shareSheet';

export interface FinishedFile {
  readonly name: string;
  readonly mimeType: string;
  readonly bytes: Uint8Array;
  /** Lets it go the usual way after all. */
  share(): Promise<void>;
}

let kept: FinishedFile[] | null = null;

/** Where every finished file leaves the app: through the share sheet, or for whoever asked to have it. */
export async function handOverFile(location: string, options: ShareSheetOptions): Promise<void> {
  if (!kept) return shareSheet.open(location, options);
  const name = location.slice(location.lastIndexOf('/') + 1);
  const mimeType = options.mimeType ?? 'application/octet-stream';
  const files = kept;
  const bytes = await fileStore.read(location);
  files.push({ name, mimeType, bytes, share: () => shareSheet.open(location, options) });
}

/**
 * Has the files that an export makes, in place of sharing them: a mail takes them along. Another screen may finish one of
 * its own meanwhile, which is then among them.
 */
export async function filesOf<Result>(
  makeThem: () => Promise<Result>,
): Promise<{ readonly result: Result; readonly files: readonly FinishedFile[] }> {
  const files: FinishedFile[] = [];
  kept = files;
  try {
    return { result: await makeThem(), files };
  } finally {
    kept = null;
  }
}

export function filesAreKept(): boolean {
  return kept !== null;
}
