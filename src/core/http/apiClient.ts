import { parseLongJson } from '@/core/json/longJson';
import { buildAuthorizationHeader, SESSION_REFRESH_NETWORK_MS } from '@/core/session/accessToken';
import { extractLoginPayload } from '@/core/session/loginPayload';
import { LONG_RESPONSE_LENGTH } from '@/platform/httpExchange';
import { sendHttpRequest, TransportFailure } from '@/platform/httpTransport';

import { API_BASE_URL, buildRequestUrl } from './apiBase';
import type { ApiClient, ApiMethod, ApiReply, ApiRequest, ApiRequestOptions } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { tryParseJsonString } from './envelope';
import { createRequestLimiter, type RequestLimiter } from './requestLimiter';
import { prepareRequest } from './requestStages';
import { recoverFromFailure, requireUsableReply } from './responseStages';
import { attachAuthSessionSignal, currentAuthSessionEpoch, untrackAuthAbort } from './sessionEpoch';
import { createTokenRefresh, type TokenRefresh } from './tokenRefresh';
import { trackWrite } from './trackWrite';
import { isWriteUnconfirmed } from './unconfirmedWrite';

const TIMEOUT_MS = 45_000;
const DEFAULT_HEADERS = { Accept: 'application/json', 'X-Requested-With': 'XMLHttpRequest' };

interface HttpClient {
  readonly api: ApiClient;
  readonly limiter: RequestLimiter;
  readonly refresh: TokenRefresh;
  /** Asks the server once for a new token. Null if it sends none. */
  readonly refreshSessionTokenRequest: (token: string) => Promise<string | null>;
}

/** Prepares and sends every request to the server, and retries where that helps. */
export function createHttpClient(): HttpClient {
  const limiter = createRequestLimiter();
  const refresh = createTokenRefresh(refreshSessionTokenRequest);

  function request(method: ApiMethod, url: string, options: ApiRequestOptions = {}): Promise<ApiReply> {
    const answer = travel(method, url, options);
    return method === 'GET' || options.__qimRepeatable ? answer : trackWrite(url, answer);
  }

  async function travel(method: ApiMethod, url: string, options: ApiRequestOptions): Promise<ApiReply> {
    const request: ApiRequest = {
      ...options,
      method,
      url,
      baseURL: API_BASE_URL,
      headers: { ...DEFAULT_HEADERS, ...options.headers },
      timeoutMs: options.timeoutMs ?? TIMEOUT_MS,
    };
    attachAuthSessionSignal(request, currentAuthSessionEpoch());
    try {
      while (true) {
        await prepareRequest(request, limiter, refresh);
        const outcome = await send(request);
        if (!(outcome instanceof ApiRequestError)) return requireUsableReply(outcome);
        if (!(await recoverFromFailure(outcome, request, limiter, refresh))) throw outcome;
      }
    } finally {
      untrackAuthAbort(request.__qimAbort);
      if (request.__qimApiSlotLease) {
        request.__qimApiSlotLease = false;
        limiter.releaseApiSlot();
      }
    }
  }

  async function refreshSessionTokenRequest(token: string): Promise<string | null> {
    const reply = await request('POST', '/refresh', {
      body: {},
      headers: buildAuthorizationHeader(token),
      timeoutMs: SESSION_REFRESH_NETWORK_MS,
      // Doesn't wait for a free slot, because the requests in the slots may be waiting for this answer.
      __qimPriorityRequest: true,
      __qimSkipAuthRefresh: true,
      __qimRepeatable: true,
    });
    return extractLoginPayload(reply.data).token?.trim() || null;
  }

  return {
    api: {
      request,
      get: (url, options) => request('GET', url, options),
      post: (url, body, options) => request('POST', url, { ...options, body }),
      put: (url, body, options) => request('PUT', url, { ...options, body }),
      patch: (url, body, options) => request('PATCH', url, { ...options, body }),
      delete: (url, options) => request('DELETE', url, options),
    },
    limiter,
    refresh,
    refreshSessionTokenRequest,
  };
}

async function send(request: ApiRequest): Promise<ApiReply | ApiRequestError> {
  try {
    const answer = await sendHttpRequest({
      method: request.method,
      url: buildRequestUrl(request),
      headers: { ...request.headers },
      body: request.body,
      timeoutMs: request.timeoutMs,
      responseType: request.responseType ?? 'json',
      signal: request.signal,
    });
    const reply: ApiReply = { ...answer, data: await readJsonInText(answer.data), request };
    if (reply.status >= 200 && reply.status < 300) return reply;
    return new ApiRequestError(`Request failed with status code ${reply.status}`, {
      code: reply.status >= 400 && reply.status < 500 ? 'ERR_BAD_REQUEST' : 'ERR_BAD_RESPONSE',
      request,
      response: reply,
      isUnconfirmedWrite: isWriteUnconfirmed(request, reply),
    });
  } catch (failure) {
    if (!(failure instanceof TransportFailure)) throw failure;
    const isUnconfirmedWrite = isWriteUnconfirmed(request);
    return new ApiRequestError(failure.message, { code: failure.code, request, isUnconfirmedWrite });
  }
}

/** Long answers arrive as text, and some servers wrap their JSON in another text. */
async function readJsonInText(data: unknown): Promise<unknown> {
  if (typeof data !== 'string') return data;
  const value =
    data.length < LONG_RESPONSE_LENGTH ? tryParseJsonString(data) : await parseLongJson(data).catch(() => data);
  return value === data ? data : readJsonInText(value);
}

const client = createHttpClient();

export const { api, refreshSessionTokenRequest } = client;
export const { getWafCooldownRemainingMs } = client.limiter;
export const { tryRefreshSessionOnce, isSessionRefreshInFlight, isSessionRefreshWaitTimedOut } = client.refresh;
