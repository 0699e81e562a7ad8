import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import type { ApiReply, ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { isEmptyAnswer, isLikelyHtmlPayload } from './replyDetection';
import { readHeader } from './requestHeaders';

export const UNCONFIRMED_WRITE_MESSAGE =
  'It is not known whether this was saved. Look at the list before you send it again.';

/** True if nobody knows whether the write was saved. The user has to check before sending it again. */
export function isUnconfirmedWriteError(error: unknown): boolean {
  return error instanceof ApiRequestError && error.isUnconfirmedWrite;
}

/** Marks a failed write as unconfirmed, whatever the last answer said. */
export function markWriteUnconfirmed(error: unknown): unknown {
  if (!(error instanceof ApiRequestError)) return error ?? new ApiRequestError('', { isUnconfirmedWrite: true });
  const { message, code, request, response } = error;
  return new ApiRequestError(message, { code, request, response, isUnconfirmedWrite: true });
}

/** The title for a failed write. It never says that an unconfirmed write failed. */
export function writeFailureTitle(error: unknown, title: string): string {
  return isUnconfirmedWriteError(error) ? 'Not confirmed' : title;
}

/** Checks a write each time it was sent. True if the server hasn't said whether the write was saved. */
export function isWriteUnconfirmed(request: ApiRequest, reply?: ApiReply): boolean {
  if (request.method === 'GET' || request.__qimRepeatable) return false;
  if (reply === undefined || isFromFailingHost(reply) || isEmptyAnswer(reply) || isCrashReport(reply)) return true;
  if (isAboutSameKey(reply)) return true;
  const lostAnEarlierAnswer = Boolean(request.__qimRetryAttempt || request.__qimBaseIdx);
  return lostAnEarlierAnswer && !hasJudgedWrite(reply);
}

/** True if an unconfirmed write may be retried, because the server saves all tries with the same key only once. */
export function hasIdempotencyKey({ headers, body, __qimSentOnce }: ApiRequest): boolean {
  if (__qimSentOnce) return false;
  if (readHeader(headers, 'Idempotency-Key')?.trim()) return true;
  return ['client_request_key', 'client_request_id'].some((field) => {
    if (body instanceof FormData) return body.getAll(field).some((value) => fieldText(value));
    return isJsonRecord(body) && fieldText(body[field]) !== '';
  });
}

/**
 * False if the server refused a repeat without looking at it, or because of a conflict, which may be with the earlier
 * try. Neither says whether that one was saved.
 */
function hasJudgedWrite({ status, data }: ApiReply): boolean {
  return status < 500 && ![401, 409, 429].includes(status) && !isLikelyHtmlPayload(data);
}

/**
 * Some servers refuse a second try with the same idempotency key, and may still be working on the first one. Other
 * conflicts, such as "already processed", are final.
 */
function isAboutSameKey({ status, data }: ApiReply): boolean {
  return status === 409 && /idempoten/i.test(JSON.stringify(data) ?? '');
}

/** Some servers report their crash with status 200. They may have saved the write before. */
function isCrashReport({ status, data }: ApiReply): boolean {
  return status < 300 && isJsonRecord(data) && fieldText(data.exception) !== '';
}

/** The host answered instead of the server behind it. The server may still have saved the write. */
function isFromFailingHost({ status, data }: ApiReply): boolean {
  if ([408, 502, 504].includes(status)) return true;
  const refused = status === 503 || (status >= 400 && status < 500);
  return !refused && isLikelyHtmlPayload(data);
}
