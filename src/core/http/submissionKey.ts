import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { randomId } from '@/platform/randomId';

import { ApiRequestError } from './apiRequestError';
import { failedWithStatus } from './errorTests';
import { isUnclearWriteError } from './unclearWrite';

/** Names a request, or a submission that the server books once however often it arrives. */
export function newRequestKey(): string {
  return randomId() ?? `qim-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
}

/** Names a submission for servers that take nothing but a UUID. */
export function newSubmissionId(): string {
  const digit = (most: number) => Math.floor(Math.random() * most).toString(16);
  return (
    randomId() ??
    'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) =>
      place === 'x' ? digit(16) : (8 + Math.floor(Math.random() * 4)).toString(16),
    )
  );
}

/**
 * True when the server has surely done nothing: whatever is sent next is another submission, with a key of its
 * own. A server that broke down over it (500) says nothing clear.
 */
export function isClearRefusal(error: unknown): boolean {
  if (!(error instanceof ApiRequestError) || isUnclearWriteError(error) || hasBrokenDown(error)) return false;
  const { status = 0 } = error;
  return status === 503 || (status >= 200 && status < 500);
}

/** Some servers say so under any status, also after they have booked a payment. */
function hasBrokenDown({ response }: ApiRequestError): boolean {
  const body = response?.data;
  return isJsonRecord(body) && /unexpected error occurr?ed/i.test(fieldText(body.message));
}

/**
 * True when the server has looked at a submission and not taken it: what is sent next is another one. That it was
 * busy, wanted another sign-in or turned away this user says nothing of earlier tries, so their key stays.
 */
export function isRefusedSubmission(error: unknown): boolean {
  return isClearRefusal(error) && !failedWithStatus(error, 401, 403, 429, 503);
}

/**
 * True when a submission may be in the books although it failed: no clear answer came, or the last one came after
 * others had been lost. Ask the server for the record before you say that nothing was saved.
 */
export function isUnknownSaveStatus(error: unknown): boolean {
  return error instanceof ApiRequestError && !isClearRefusal(error);
}
