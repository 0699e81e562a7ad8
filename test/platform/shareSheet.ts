import type { ShareSheet, ShareSheetOptions } from '../../src/platform/shareSheet';

export interface SharedFile extends ShareSheetOptions {
  readonly location: string;
}

/** All shared files, oldest first. */
export const sharedFiles: SharedFile[] = [];

let available = true;
let failure: unknown;

/** Clears `sharedFiles` and sets how the share sheet behaves. By default, it works. */
export function setShareSheet(next: { readonly available?: boolean; readonly failure?: unknown } = {}): void {
  available = next.available ?? true;
  failure = next.failure;
  sharedFiles.length = 0;
}

export const shareSheet: ShareSheet = {
  isAvailable: async () => available,
  open: async (location, options) => {
    sharedFiles.push({ location, ...options });
    if (failure !== undefined) throw failure;
  },
};
