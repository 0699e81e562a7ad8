import type { ShareInbox } from '../../src/platform/shareInbox';

let sharedFile: unknown = null;

/** Shares a file into the app, or empties its inbox with null. */
export function setSharedFile(file: unknown): void {
  sharedFile = file;
}

export const shareInbox: ShareInbox = {
  peek: async () => sharedFile,
  clear: async () => setSharedFile(null),
};
