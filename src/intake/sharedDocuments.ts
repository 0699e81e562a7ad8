import { clearPendingDocuments } from '@/records/documents/pendingDocuments';

import type { SharedInboxItem } from './sharedInbox';

const SCHEMES = ['zirodudivezovu', 'com.tuvidalu.zirodudivezovumobile', 'zivoviviruradov'];
/** The device itself adds the second one. */
const SHARE_PAGES = ['document-review', 'expo-sharing'];

let queued: SharedInboxItem | null = null;
let waitingForLogin = false;

/** True for a link that says that a file was shared into the app. */
export function isShareUrl(url: string): boolean {
  return SCHEMES.some((scheme) => SHARE_PAGES.some((page) => url.startsWith(`${scheme}://${page}`)));
}

export function markShareWaiting(): void {
  waitingForLogin = true;
}

export function shareIsWaitingForLogin(): boolean {
  return waitingForLogin;
}

/**
 * Queues a shared file in place of an earlier one. `upload` is true if the user is signed in, so that the review can
 * start.
 */
export function handoffSharedDocument({
  authenticated,
  incoming,
}: {
  readonly authenticated: boolean;
  readonly incoming?: SharedInboxItem | null;
}): { readonly upload: boolean } {
  if (!incoming) return { upload: false };
  queued = incoming;
  waitingForLogin = !authenticated;
  return { upload: authenticated };
}

/** Returns the queued file and removes it from the queue. */
export function takeQueuedShare(): SharedInboxItem | null {
  const taken = queued;
  queued = null;
  waitingForLogin = false;
  return taken;
}

/** Forgets the queued file, and documents that were handed to a module but not opened there yet. */
export function forgetSharedDocument(): void {
  takeQueuedShare();
  clearPendingDocuments();
}
