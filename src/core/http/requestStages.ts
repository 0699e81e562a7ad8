import {
  accessTokenNeedsRefresh,
  jwtExpSeconds,
  readAuthorizationHeader,
  setAuthorizationHeader,
} from '@/core/session/accessToken';
import { serverNow } from '@/core/session/serverClock';
import { isSignedOut, readSessionAccessToken } from '@/core/session/tokenBridge';
import { getDeviceInfo } from '@/platform/deviceInfo';

import { getApiBaseUrl, rewriteNodeApiPath, SPA_WEB_ORIGIN, setActiveApiBase } from './apiBase';
import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { readHeader, removeHeader } from './requestHeaders';
import type { RequestLimiter } from './requestLimiter';
import { belongsToEndedSession, createSessionReplacedError } from './sessionEpoch';
import { newRequestKey } from './submissionKey';
import { belongToDifferentUsers, readFreshestToken, type TokenRefresh } from './tokenRefresh';

const WEB_ORIGIN = SPA_WEB_ORIGIN.replace(/\/$/, '');

/** The server's security check recognises the company's web app by these headers. Browsers send their own. */
const BROWSER_LIKE_HEADERS = {
  'User-Agent':
    'Mozilla/5.0 (Linux; Android 13; Mobile) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.6099.144 Mobile Safari/537.36 HARBOMobile/1',
  'Accept-Language': 'en-US,en;q=0.9',
  Origin: WEB_ORIGIN,
  Referer: `${WEB_ORIGIN}/`,
};

/** Prepares a request before the first try and before each retry. */
export async function prepareRequest(
  request: ApiRequest,
  limiter: RequestLimiter,
  refresh: TokenRefresh,
): Promise<void> {
  assertNotCancelled(request);
  await attachLiveAccessToken(request, refresh);
  assertNotCancelled(request);
  await takeSlot(request, limiter);
  assertNotCancelled(request);
  completeRequest(request);
}

/** Throws if the request was cancelled or its session has ended, so that it isn't sent for the next user. */
export function assertNotCancelled(request: ApiRequest): void {
  if (belongsToEndedSession(request)) throw createSessionReplacedError(request);
  if (request.signal?.aborted) throw new ApiRequestError('canceled', { code: 'ERR_CANCELED', request });
}

async function attachLiveAccessToken(request: ApiRequest, refresh: TokenRefresh): Promise<void> {
  if (request.__qimSkipAuthRefresh) return;
  const passed = readAuthorizationHeader(request.headers);
  // A request of the previous user must not be sent in the next user's name, nor after the sign-out.
  if ((passed && isSignedOut()) || belongToDifferentUsers(readSessionAccessToken(), passed))
    throw createSessionReplacedError(request);
  let token = await readFreshestToken(passed);
  if (refresh.isSessionRefreshInFlight() || accessTokenNeedsRefresh(jwtExpSeconds(token), serverNow())) {
    const renewed = await refresh.waitForRefresh(request, token);
    token = await readFreshestToken(renewed ?? token);
  }
  if (token) setAuthorizationHeader(request.headers, token);
}

async function takeSlot(request: ApiRequest, limiter: RequestLimiter): Promise<void> {
  if (request.__qimApiSlotLease || request.__qimPriorityRequest) return;
  request.__qimApiSlotLease = await limiter.acquireApiSlot(request.signal);
}

function completeRequest(request: ApiRequest): void {
  const { headers } = request;
  if (!request.__qimBaseIdx) request.baseURL = getApiBaseUrl();
  setActiveApiBase(request.baseURL);
  request.url = rewriteNodeApiPath(request.url);
  if (getDeviceInfo().os !== 'web') Object.assign(headers, BROWSER_LIKE_HEADERS);
  if (!readHeader(headers, 'X-Request-Id')?.trim()) headers['X-Request-Id'] = newRequestKey();
  // The transport sets this header itself, with the boundary between the parts of the form.
  if (request.body instanceof FormData) removeHeader(headers, 'Content-Type');
}
