import { forgetPendingDocuments } from '@/records/documents/pendingDocuments';

import type { SharedInboxItem } from './sharedInbox';

const SCHEMES = ['zirodudivezovu', 'com.tuvidalu.zirodudivezovumobile', 'zivoviviruradov'];
/** The second is the device's own. */
const SHARE_PAGES = ['document-review', 'expo-sharing'];

let queued: SharedInboxItem | null = null;
let waitingForLogin = false;

/** True for a link by which the device says that a file was shared into the app. */
export function isShareUrl(url: string): boolean {
  return SCHEMES.some((scheme) => SHARE_PAGES.some((page) => url.startsWith(`${scheme}://${page}`)));
}

export function markShareWaiting(): void {
  waitingForLogin = true;
}

export function shareIsWaitingForLogin(): boolean {
  return waitingForLogin;
}

/** Queues a shared file for review, in place of an earlier one. `upload` says that it can be reviewed now. */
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

/** The queued file, for the review that begins now; nothing waits any more. */
export function takeQueuedShare(): SharedInboxItem | null {
  const taken = queued;
  queued = null;
  waitingForLogin = false;
  return taken;
}

/** Nothing is on its way any more, neither to the review nor from it. */
export function forgetSharedDocument(): void {
  takeQueuedShare();
  forgetPendingDocuments();
}
