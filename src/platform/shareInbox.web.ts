import type { ShareInbox } from './shareInbox';

/** Other apps can't share files with a browser page. */
export const shareInbox: ShareInbox = { peek: async () => null, clear: async () => {} };
