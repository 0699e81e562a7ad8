import { randomId } from '@/platform/randomId';

import { ApiRequestError } from './apiRequestError';
import { isUnclearWriteError } from './unclearWrite';

/** Names a request, or a submission that the server books once however often it arrives. */
export function newRequestKey(): string {
  return randomId() ?? `qim-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
}

/**
 * True when the server has surely done nothing: whatever is sent next is another submission, with a key of its
 * own. A server that broke down over it (500) says nothing clear.
 */
export function isClearRefusal(error: unknown): boolean {
  if (!(error instanceof ApiRequestError) || isUnclearWriteError(error)) return false;
  const { status = 0 } = error;
  return status === 503 || (status >= 200 && status < 500);
}
