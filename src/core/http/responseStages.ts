import { pause } from '@/core/actions/abortableWait';
import { readAuthorizationHeader, setAuthorizationHeader } from '@/core/session/accessToken';
import { updateServerClock } from '@/core/session/serverClock';
import { touchLastActiveThrottled } from '@/core/session/sessionActivity';

import { getApiBaseCandidates, setActiveApiBase } from './apiBase';
import type { ApiReply, ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { pauseForServer } from './busyWaits';
import {
  EMPTY_ANSWER_MESSAGE,
  isEmptyAnswer,
  isLikelyHtmlPayload,
  isLikelyOfflineError,
  readRetryAfterMs,
  SECURITY_CHECK_MESSAGE,
} from './replyDetection';
import type { RequestLimiter } from './requestLimiter';
import { assertNotCancelled } from './requestStages';
import { belongsToEndedSession, createSessionReplacedError } from './sessionEpoch';
import { clearSessionExpiry, sessionExpiry } from './sessionExpiry';
import { readFreshestToken, type TokenRefresh } from './tokenRefresh';
import { hasIdempotencyKey, isWriteUnconfirmed } from './unconfirmedWrite';

const OFFLINE_RETRIES_PER_BASE = 3;
const BUSY_RETRIES = 2;
const BUSY_COOLDOWN_MS = 45_000;

/** Returns the server's reply. Throws if it is empty or a web page, or if its session has ended. */
export function requireUsableReply(reply: ApiReply): ApiReply {
  const { request } = reply;
  const isPage = isLikelyHtmlPayload(reply.data);
  if (isPage || isEmptyAnswer(reply)) {
    throw new ApiRequestError(isPage ? SECURITY_CHECK_MESSAGE : EMPTY_ANSWER_MESSAGE, {
      code: 'ERR_BAD_RESPONSE',
      request,
      response: reply,
      isUnconfirmedWrite: isWriteUnconfirmed(request, reply),
    });
  }
  if (belongsToEndedSession(request)) throw createSessionReplacedError(request, isWriteUnconfirmed(request));
  // A request that ends a session doesn't show that the next user is active.
  if (!request.__qimOutlivesSession) touchLastActiveThrottled();
  if (!request.__qimSkipAuthRefresh) clearSessionExpiry();
  setActiveApiBase(request.baseURL);
  updateServerClock(Date.parse(reply.headers.date ?? ''));
  return reply;
}

/** Decides after a failure whether to send the request again. Before that, waits or replaces the token if necessary. */
export async function recoverFromFailure(
  error: ApiRequestError,
  request: ApiRequest,
  limiter: RequestLimiter,
  refresh: TokenRefresh,
): Promise<boolean> {
  const isTooLarge = error.status === 413;
  if (isLikelyHtmlPayload(error.response?.data) && !isTooLarge) limiter.triggerWafCooldown();
  if (error.isUnconfirmedWrite && !hasIdempotencyKey(request)) return false;
  if (isLikelyOfflineError(error)) return waitForNetwork(request);
  if (error.status === 429 || error.status === 503) return waitForBusyServer(error, request, limiter);
  if (error.status === 401) return replaceRefusedToken(request, refresh);
  return false;
}

async function waitForNetwork(request: ApiRequest): Promise<boolean> {
  const retries = request.__qimRetryAttempt ?? 0;
  if (retries < OFFLINE_RETRIES_PER_BASE) {
    request.__qimRetryAttempt = retries + 1;
    await pause(350 + 450 * retries, request.signal);
    return true;
  }
  const nextIndex = (request.__qimBaseIdx ?? 0) + 1;
  const nextBase = getApiBaseCandidates()[nextIndex];
  if (nextBase === undefined) return false;
  request.__qimBaseIdx = nextIndex;
  request.baseURL = nextBase;
  request.__qimRetryAttempt = 0;
  await pause(250, request.signal);
  return true;
}

async function waitForBusyServer(
  error: ApiRequestError,
  request: ApiRequest,
  limiter: RequestLimiter,
): Promise<boolean> {
  const retries = request.__qimHttpRecoverAttempt ?? 0;
  if (retries >= (request.__qimMax429Retries ?? BUSY_RETRIES)) return false;
  limiter.triggerWafCooldown(BUSY_COOLDOWN_MS);
  request.__qimHttpRecoverAttempt = retries + 1;
  const backOff = Math.min(12_000, 900 * 2 ** retries + Math.floor(Math.random() * 350));
  await pauseForServer(readRetryAfterMs(error.response?.headers) ?? backOff, request.signal);
  return true;
}

/** Uses a newer token from the device first. If that is refused too, renews the token once. */
async function replaceRefusedToken(request: ApiRequest, refresh: TokenRefresh): Promise<boolean> {
  if (request.__qimSkipAuthRefresh || request.__qimAuthRefreshRetried) return false;
  const refused = readAuthorizationHeader(request.headers);
  const freshest = await readFreshestToken(refused);
  assertNotCancelled(request);

  if (freshest && freshest !== refused && !request.__qimAuthLiveTokenRetried) {
    request.__qimAuthLiveTokenRetried = true;
    setAuthorizationHeader(request.headers, freshest);
    return true;
  }
  if (request.__qimAuthRefreshWaited && refresh.isSessionRefreshInFlight()) {
    refresh.markRefreshWaitTimedOut();
    return false;
  }
  const renewed = await refresh.waitForRefresh(request, freshest);
  assertNotCancelled(request);
  if (!renewed) {
    if (freshest && !refresh.isSessionRefreshInFlight()) sessionExpiry.setState({ isExpired: true });
    return false;
  }
  request.__qimAuthRefreshRetried = true;
  setAuthorizationHeader(request.headers, renewed);
  return true;
}
