import type { ShareInbox } from './shareInbox';

/** Nothing can be shared into a browser. */
export const shareInbox: ShareInbox = { peek: async () => null, clear: async () => {} };
