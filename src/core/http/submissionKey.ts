import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { createRandomId } from '@/platform/createRandomId';

import { ApiRequestError } from './apiRequestError';
import { hasErrorStatus } from './errorTests';
import { isUnconfirmedWriteError } from './unconfirmedWrite';

/** A key for a request, or for a submission that the server should book only once. */
export function newRequestKey(): string {
  return createRandomId() ?? `qim-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
}

/** A key for submissions to servers that accept only a UUID. */
export function newSubmissionId(): string {
  const digit = (most: number) => Math.floor(Math.random() * most).toString(16);
  return (
    createRandomId() ??
    'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) =>
      place === 'x' ? digit(16) : (8 + Math.floor(Math.random() * 4)).toString(16),
    )
  );
}

/**
 * True if the server has certainly saved nothing, so that the next try is a new submission with a new key. After a
 * crash of the server (500), this isn't certain.
 */
export function isClearRefusal(error: unknown): boolean {
  if (!(error instanceof ApiRequestError) || isUnconfirmedWriteError(error) || hasBrokenDown(error)) return false;
  const { status = 0 } = error;
  return status === 503 || (status >= 200 && status < 500);
}

/** Some servers report a crash with any status, even after they have booked a payment. */
function hasBrokenDown({ response }: ApiRequestError): boolean {
  const body = response?.data;
  return isJsonRecord(body) && /unexpected error occurr?ed/i.test(fieldText(body.message));
}

/**
 * True if the server has checked a submission and refused it, so that the next one is new. A busy server, an expired
 * session or a missing permission says nothing about earlier tries, so they keep their key.
 */
export function isRefusedSubmission(error: unknown): boolean {
  return isClearRefusal(error) && !hasErrorStatus(error, 401, 403, 429, 503);
}

/**
 * True if a submission may have been booked although it failed, because an answer was lost. Load the record from the
 * server before you say that nothing was saved.
 */
export function isUnknownSaveStatus(error: unknown): boolean {
  return error instanceof ApiRequestError && !isClearRefusal(error);
}
