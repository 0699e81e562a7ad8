import type { SharedInboxItem } from './sharedInbox';

const SHARE_LINKS = [
  'zirodudivezovu://document-review',
  'com.tuvidalu.zirodudivezovumobile://document-review',
  'zivoviviruradov://document-review',
] as const;

let queued: SharedInboxItem | null = null;
let waitingForLogin = false;

/** True for a link by which the device says that a file was shared into the app. */
export function isShareUrl(url: string): boolean {
  return SHARE_LINKS.some((link) => url.startsWith(link));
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
