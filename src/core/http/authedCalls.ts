import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { buildAuthorizationHeader } from '@/core/session/accessToken';

import { isExternalUrl } from './apiBase';
import { api } from './apiClient';
import type { ApiMethod, ApiReply } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { pauseForServer } from './busyWaits';
import {
  ensureJsonLikeResponse,
  findRefusal,
  normalizeApiListResponse,
  readLaravelEnvelopeFailureMessage,
  unwrapLaravelApiData,
} from './envelope';
import { isNonRetryableMutationError, isRateLimitedOrThrottleError } from './errorTests';
import { readRetryAfterMs } from './replyDetection';
import { authSessionWasReplaced, currentAuthSessionEpoch } from './sessionEpoch';
import { isWriteUnconfirmed } from './unconfirmedWrite';

const WRITE_TIMEOUT_MS = 25_000;

interface CallOptions {
  readonly timeoutMs?: number;
  /** For what the user is waiting for: sent without waiting for a free slot. */
  readonly priority?: boolean;
  /** How often to retry if the server is busy. */
  readonly max429Retries?: number;
}

export interface GetOptions extends CallOptions {
  readonly signal?: AbortSignal;
}

export interface PostOptions extends GetOptions {
  /** The POST changes nothing on the server, so it is retried if its answer is lost. */
  readonly onlyReads?: boolean;
}

export interface WriteOptions extends CallOptions {
  /** Use the same key for every try of a submission, so that the server saves it only once. */
  readonly idempotencyKey?: string;
  /** Only the user may send the write again, even if it has a key. For money, because some servers ignore keys. */
  readonly skipAutoRetry?: boolean;
  readonly skipAuthRefresh?: boolean;
  /** For tests, such as that of a login: `success` in the answer's data is the result, not a refusal. */
  readonly isTest?: boolean;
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

export async function fetchAuthedResource(url: string, token: string, options?: GetOptions): Promise<unknown> {
  return unwrapLaravelApiData(await fetchAuthedBody(url, token, options));
}

/** Returns the answer with its envelope, because some servers put values next to `data`. */
export async function fetchAuthedBody(url: string, token: string, options: GetOptions = {}): Promise<unknown> {
  const { timeoutMs, priority, signal, max429Retries } = options;
  const reply = await api.get(url, {
    headers: buildAuthorizationHeader(token),
    timeoutMs,
    signal,
    __qimPriorityRequest: priority,
    __qimMax429Retries: max429Retries,
  });
  return readAcceptedBody(reply);
}

/**
 * For a POST that asks for data or sends something off, such as a mail. Use `mutateAuthedResource` to save a record.
 */
export async function fetchAuthedResourcePost(
  url: string,
  token: string,
  body?: unknown,
  { timeoutMs, priority, signal, onlyReads, max429Retries }: PostOptions = {},
): Promise<unknown> {
  const reply = await api.post(url, body ?? {}, {
    headers: buildAuthorizationHeader(token),
    timeoutMs,
    signal,
    __qimPriorityRequest: priority,
    __qimRepeatable: onlyReads,
    __qimMax429Retries: max429Retries,
  });
  return unwrapLaravelApiData(readAcceptedBody(reply));
}

/** For rows that a screen can do without. Returns no rows if loading fails. */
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
  { timeoutMs, priority, signal }: GetOptions = {},
): Promise<FetchedBinaryFile> {
  // Some files are on other servers, which must not get the session token.
  const isForeign = isExternalUrl(url);
  const { data, headers } = await api.get(url, {
    headers: isForeign ? {} : buildAuthorizationHeader(token),
    timeoutMs,
    signal,
    responseType: 'bytes',
    __qimPriorityRequest: priority,
    __qimSkipAuthRefresh: isForeign,
  });
  // An answer with a file name is a file, even if it is plain text.
  const isNamed = /filename=/i.test(headers['content-disposition'] ?? '');
  if (!(data instanceof ArrayBuffer) || (!isNamed && isMereText(new Uint8Array(data)))) {
    throw new Error("Couldn't open the file. Try again in a moment.");
  }
  return {
    bytes: new Uint8Array(data),
    contentType: headers['content-type'] || 'application/pdf',
    fileName: /filename="?([^";]+)/i.exec(headers['content-disposition'] ?? '')?.[1] ?? 'truck.pdf',
  };
}

/**
 * True for plain text or nothing. The stored files are PDFs and pictures, so a text is the message of a failing server.
 */
function isMereText(bytes: Uint8Array): boolean {
  const start = new TextDecoder().decode(bytes.subarray(0, 400), { stream: true });
  return !['%PDF', '\0', '\uFFFD'].some((sign) => start.includes(sign));
}

function encodedBeyondLatin(text: string): string {
  return text.replace(/[^\x20-\x7e]/g, (letter) => `u${letter.charCodeAt(0).toString(16)}`);
}

/** For every write that the user confirms. After a refusal, throws an error with the server's message. */
export async function mutateAuthedResource(
  method: WriteMethod,
  url: string,
  token: string,
  body?: unknown,
  options: WriteOptions = {},
): Promise<unknown> {
  // Headers can't carry other characters, but a key may contain text that a user has typed.
  const key = encodedBeyondLatin(options.idempotencyKey?.trim() ?? '');
  const reply = await api.request(method, url, {
    headers: key ? { ...buildAuthorizationHeader(token), 'Idempotency-Key': key } : buildAuthorizationHeader(token),
    body: key ? withRequestKey(body ?? {}, key) : (body ?? {}),
    timeoutMs: options.timeoutMs ?? WRITE_TIMEOUT_MS,
    __qimPriorityRequest: options.priority !== false,
    __qimMax429Retries: options.max429Retries,
    __qimSkipAuthRefresh: options.skipAuthRefresh,
    __qimSentOnce: options.skipAutoRetry,
  });
  const answer = readAcceptedBody(reply, options.isTest);
  return isJsonRecord(answer) ? (answer.data ?? answer) : answer;
}

function withRequestKey(body: unknown, key: string): unknown {
  if (body instanceof FormData) {
    body.append('client_request_key', key);
    return body;
  }
  return isJsonRecord(body) ? { ...body, client_request_key: key } : body;
}

/** Returns the body of a successful answer. Throws for refusals, some of which have status 200. */
export function readAcceptedBody(reply: ApiReply, isTest = false): unknown {
  const body = ensureJsonLikeResponse(reply);
  const refusal = findRefusal(body, !isTest);
  if (refusal === null) return body;
  const { request } = reply;
  const response = { ...reply, data: refusal };
  const isUnconfirmedWrite = isWriteUnconfirmed(request, response);
  const message = readLaravelEnvelopeFailureMessage(refusal) ?? '';
  throw new ApiRequestError(message, { code: 'ERR_BAD_REQUEST', request, response, isUnconfirmedWrite });
}

/** For writes that may safely happen twice. Retries them if the server is too busy. */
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
