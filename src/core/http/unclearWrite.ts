import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import type { ApiReply, ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { isLikelyHtmlPayload, lacksWord } from './replyDetection';
import { readHeader } from './requestHeaders';

export const UNCLEAR_WRITE_MESSAGE =
  'It is not known whether this was saved. Look at the list before you send it again.';

/** True when nobody can say whether the write was done, so that its user must look before sending it anew. */
export function isUnclearWriteError(error: unknown): boolean {
  return error instanceof ApiRequestError && error.unclearWrite;
}

/** For a failure after which nobody knows whether the write was done, whatever the last answer said. */
export function asUnclearWrite(error: unknown): unknown {
  if (!(error instanceof ApiRequestError)) return error ?? new ApiRequestError('', { unclearWrite: true });
  const { message, code, request, response } = error;
  return new ApiRequestError(message, { code, request, response, unclearWrite: true });
}

/** Heads the sentence about a failed write: what may have been done isn't called undone. */
export function writeFailureTitle(error: unknown, title: string): string {
  return isUnclearWriteError(error) ? 'Not confirmed' : title;
}

/** Judges a write after each time that it was sent: has the server said what became of it? */
export function leavesWriteUnclear(request: ApiRequest, reply?: ApiReply): boolean {
  if (request.method === 'GET' || request.__qimRepeatable) return false;
  if (reply === undefined || isFromFailingHost(reply) || lacksWord(reply)) return true;
  const lostAnEarlierAnswer = Boolean(request.__qimRetryAttempt || request.__qimBaseIdx);
  return lostAnEarlierAnswer && !hasJudgedWrite(reply);
}

/** With a key, an unclear write may go out again: the server takes every repetition for that one write. */
export function hasIdempotencyKey({ headers, body, __qimSentOnce }: ApiRequest): boolean {
  if (__qimSentOnce) return false;
  if (readHeader(headers, 'Idempotency-Key')?.trim()) return true;
  return ['client_request_key', 'client_request_id'].some((field) => {
    if (body instanceof FormData) return body.getAll(field).some((value) => fieldText(value));
    return isJsonRecord(body) && fieldText(body[field]) !== '';
  });
}

/** A repetition that was turned away at the door says nothing about the write before it. */
function hasJudgedWrite({ status, data }: ApiReply): boolean {
  return status < 500 && status !== 401 && status !== 429 && !isLikelyHtmlPayload(data);
}

/** The host answered in place of the server behind it, which may have done the write all the same. */
function isFromFailingHost({ status, data }: ApiReply): boolean {
  if (status === 502 || status === 504) return true;
  const refused = status === 503 || (status >= 400 && status < 500);
  return !refused && isLikelyHtmlPayload(data);
}
