import type { ShareInbox } from '../../src/platform/shareInbox';

let sharedFile: unknown = null;

/** Shares a file from another app into this one. Null removes it again. */
export function setSharedFile(file: unknown): void {
  sharedFile = file;
}

export const shareInbox: ShareInbox = {
  peek: async () => sharedFile,
  clear: async () => setSharedFile(null),
};
