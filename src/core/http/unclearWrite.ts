import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import type { ApiReply, ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { isLikelyHtmlPayload } from './replyDetection';
import { readHeader } from './requestHeaders';

export const UNCLEAR_WRITE_MESSAGE =
  'It is not known whether this was saved. Look at the list before you send it again.';

/** True when nobody can say whether the write was done, and sending it again could do it twice. */
export function isUnclearWriteError(error: unknown): boolean {
  return error instanceof ApiRequestError && error.unclearWrite;
}

/**
 * Judges a write that was sent and got no usable answer. One with a key is never unclear: the
 * server takes every repetition with the same key for that one write.
 */
export function leavesWriteUnclear(request: ApiRequest, reply?: ApiReply): boolean {
  return mayHaveBeenWritten(request, reply) && !hasIdempotencyKey(request);
}

/** Also true for a write with a key: nobody may tell its user that nothing was saved. */
export function mayHaveBeenWritten(request: ApiRequest, reply?: ApiReply): boolean {
  if (request.method === 'GET' || request.__qimRepeatable) return false;
  const lostAnEarlierAnswer = Boolean(request.__qimRetryAttempt || request.__qimBaseIdx);
  return reply === undefined || lostAnEarlierAnswer || isFromFailingHost(reply);
}

function hasIdempotencyKey({ headers, body }: ApiRequest): boolean {
  if (readHeader(headers, 'Idempotency-Key')?.trim()) return true;
  return ['client_request_key', 'client_request_id'].some((field) => {
    if (body instanceof FormData) return body.getAll(field).some((value) => fieldText(value));
    return isJsonRecord(body) && fieldText(body[field]) !== '';
  });
}

/** The host answered in place of the server behind it, which may have done the write all the same. */
function isFromFailingHost({ status, data }: ApiReply): boolean {
  if (status === 502 || status === 504) return true;
  const refused = status === 503 || (status >= 400 && status < 500);
  return !refused && isLikelyHtmlPayload(data);
}
