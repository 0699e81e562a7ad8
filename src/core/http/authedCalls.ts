import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { bearer } from '@/core/session/accessToken';

import { isForeignAddress } from './apiBase';
import { api } from './apiClient';
import type { ApiMethod, ApiReply } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { pauseForServer } from './busyWaits';
import {
  ensureJsonLikeResponse,
  normalizeApiListResponse,
  readLaravelEnvelopeFailureMessage,
  unwrapLaravelApiData,
} from './envelope';
import { isNonRetryableMutationError, isRateLimitedOrThrottleError } from './errorTests';
import { readRetryAfterMs } from './replyDetection';
import { authSessionWasReplaced, currentAuthSessionEpoch } from './sessionEpoch';

const WRITE_TIMEOUT_MS = 25_000;

interface CallOptions {
  readonly timeoutMs?: number;
  /** Passes the request limiter: for what the user is waiting for. */
  readonly priority?: boolean;
  /** How often a busy server is asked again. */
  readonly max429Retries?: number;
}

export interface ReadOptions extends CallOptions {
  readonly signal?: AbortSignal;
}

export interface PostOptions extends ReadOptions {
  /** The POST changes nothing on the server, so it is sent again when no answer came. */
  readonly onlyReads?: boolean;
}

export interface WriteOptions extends CallOptions {
  /** Kept by the caller for every new attempt of the same submission: the server books it once. */
  readonly idempotencyKey?: string;
  /** Only the user sends it again, whatever key it has: for money, where a server may not heed the key. */
  readonly sentOnce?: boolean;
  readonly skipAuthRefresh?: boolean;
}

export interface RetriedWriteOptions extends CallOptions {
  readonly maxAttempts?: number;
}

export interface FetchedBinaryFile {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly contentType: string;
  readonly fileName: string;
}

type WriteMethod = Exclude<ApiMethod, 'GET'>;

export async function fetchAuthedResource(url: string, token: string, options?: ReadOptions): Promise<unknown> {
  return unwrapLaravelApiData(await fetchAuthedBody(url, token, options));
}

/** The answer with its envelope, for what some servers put beside `data`. */
export async function fetchAuthedBody(url: string, token: string, options: ReadOptions = {}): Promise<unknown> {
  const { timeoutMs, priority, signal, max429Retries } = options;
  const reply = await api.get(url, {
    headers: bearer(token),
    timeoutMs,
    signal,
    __qimPriorityRequest: priority,
    __qimMax429Retries: max429Retries,
  });
  return acceptedBody(reply);
}

/** A POST that asks for something or sends it off. What books a record goes through `mutateAuthedResource`. */
export async function fetchAuthedResourcePost(
  url: string,
  token: string,
  body?: unknown,
  { timeoutMs, priority, signal, onlyReads, max429Retries }: PostOptions = {},
): Promise<unknown> {
  const reply = await api.post(url, body ?? {}, {
    headers: bearer(token),
    timeoutMs,
    signal,
    __qimPriorityRequest: priority,
    __qimRepeatable: onlyReads,
    __qimMax429Retries: max429Retries,
  });
  return unwrapLaravelApiData(acceptedBody(reply));
}

/** For what may be missing without a word: a failure gives no rows. */
export async function fetchAuthedArrayQuiet(url: string, token: string): Promise<readonly JsonRecord[]> {
  try {
    return normalizeApiListResponse(await fetchAuthedResource(url, token));
  } catch {
    return [];
  }
}

export async function fetchAuthedObjectQuiet(url: string, token: string): Promise<JsonRecord | null> {
  try {
    const value = await fetchAuthedResource(url, token);
    return isJsonRecord(value) ? value : null;
  } catch {
    return null;
  }
}

export async function fetchAuthedBinary(
  url: string,
  token: string,
  { timeoutMs, priority, signal }: ReadOptions = {},
): Promise<FetchedBinaryFile> {
  // Files may lie elsewhere: the session's token goes to the company's server only.
  const isForeign = isForeignAddress(url);
  const { data, headers } = await api.get(url, {
    headers: isForeign ? {} : bearer(token),
    timeoutMs,
    signal,
    responseType: 'bytes',
    __qimPriorityRequest: priority,
    __qimSkipAuthRefresh: isForeign,
  });
  // What comes with a file's name is one, also a text.
  const isNamed = /filename=/i.test(headers['content-disposition'] ?? '');
  if (!(data instanceof ArrayBuffer) || (!isNamed && isMereText(new Uint8Array(data)))) {
    throw new Error('The stored file could not be read.');
  }
  return {
    bytes: new Uint8Array(data),
    contentType: headers['content-type'] || 'application/pdf',
    fileName: /filename="?([^";]+)/i.exec(headers['content-disposition'] ?? '')?.[1] ?? 'truck.pdf',
  };
}

/** The stored files are PDFs and pictures. A text is what a failing server says in place of one, as is nothing at all. */
function isMereText(bytes: Uint8Array): boolean {
  const start = new TextDecoder().decode(bytes.subarray(0, 400), { stream: true });
  return !['%PDF', '\0', '\uFFFD'].some((sign) => start.includes(sign));
}

function encodedBeyondLatin(text: string): string {
  return text.replace(/[^\x20-\x7e]/g, (letter) => `u${letter.charCodeAt(0).toString(16)}`);
}

/** Every write that the user confirms. Fails with the server's own words when the server refuses it. */
export async function mutateAuthedResource(
  method: WriteMethod,
  url: string,
  token: string,
  body?: unknown,
  options: WriteOptions = {},
): Promise<unknown> {
  // Headers carry no other letters, and a key may hold what somebody wrote.
  const key = encodedBeyondLatin(options.idempotencyKey?.trim() ?? '');
  const reply = await api.request(method, url, {
    headers: key ? { ...bearer(token), 'Idempotency-Key': key } : bearer(token),
    body: key ? withRequestKey(body ?? {}, key) : (body ?? {}),
    timeoutMs: options.timeoutMs ?? WRITE_TIMEOUT_MS,
    __qimPriorityRequest: options.priority !== false,
    __qimMax429Retries: options.max429Retries,
    __qimSkipAuthRefresh: options.skipAuthRefresh,
    __qimSentOnce: options.sentOnce,
  });
  const answer = acceptedBody(reply);
  return isJsonRecord(answer) ? (answer.data ?? answer) : answer;
}

function withRequestKey(body: unknown, key: string): unknown {
  if (body instanceof FormData) {
    body.append('client_request_key', key);
    return body;
  }
  return isJsonRecord(body) ? { ...body, client_request_key: key } : body;
}

/** The body of an answer that is no refusal: some of those come with status 200 and `success` false, or 0. */
export function acceptedBody(reply: ApiReply): unknown {
  const body = ensureJsonLikeResponse(reply);
  const refusal = readLaravelEnvelopeFailureMessage(body);
  if (refusal === null) return body;
  throw new ApiRequestError(refusal, { code: 'ERR_BAD_REQUEST', request: reply.request, response: reply });
}

/** For writes that the server may be too busy to take at once. */
export async function mutateAuthedResourceWithRetry(
  method: WriteMethod,
  url: string,
  token: string,
  body?: unknown,
  { timeoutMs, priority, max429Retries = 1, maxAttempts = 2 }: RetriedWriteOptions = {},
): Promise<unknown> {
  const session = currentAuthSessionEpoch();
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await mutateAuthedResource(method, url, token, body, { timeoutMs, priority, max429Retries });
    } catch (error) {
      const refusedForNow = isRateLimitedOrThrottleError(error) && !isNonRetryableMutationError(error);
      if (!refusedForNow || attempt >= maxAttempts) throw error;
      const asked = error instanceof ApiRequestError ? readRetryAfterMs(error.response?.headers) : null;
      await pauseForServer(asked ?? Math.min(3000, 800 * attempt));
      if (authSessionWasReplaced(session)) throw error;
    }
  }
}
