/*
 * Checks which errors count as an expired session and which sentence the dashboard then shows. The
 * cases with several flags set at once fix the order of precedence.
 */
import type { ApiReply, ApiRequest } from '../http/apiRequest';
import { ApiRequestError } from '../http/apiRequestError';
import {
  dashboardAuthRecoveryMessage,
  SESSION_EXPIRED_SIGN_IN_AGAIN as EXPIRED,
  homeSessionBanner,
  isExpiredAuthError,
  STALE_HOME_OFFLINE_HINT as OFFLINE,
  STALE_HOME_COUNTS_HINT as REFRESHING,
} from './sessionTexts';

const request: ApiRequest = { method: 'GET', url: '/trips', baseURL: '', headers: {}, timeoutMs: 1 };

function refused(status: number, data: unknown): ApiRequestError {
  const response: ApiReply = { status, statusText: '', headers: {}, data, request };
  // The error's own message never contains an expiry phrase, so only the status or the body of the
  // reply can decide.
  return new ApiRequestError(`Request failed with status code ${status}`, { request, response });
}

it.each([
  ['401', refused(401, null), true],
  ['another status with the phrase', refused(403, { message: 'INVALID or expired token.' }), true],
  ['the phrase as the whole body', refused(500, 'Session expired'), true],
  ['a refusal for another reason', refused(403, { message: 'No access' }), false],
  ['an error of its own', new Error('Session expired'), true],
  ['a plain text', 'Session expired', true],
  ['nothing', undefined, false],
])('judges %s', (_case, error, expired) => {
  expect(isExpiredAuthError(error)).toBe(expired);
});

// A failed refresh comes before everything else, and being offline comes before a running refresh.
// Being offline or resumed says nothing without saved counts, and saved counts alone need no text
// either.
it.each([
  [{ refreshFailed: true, offline: true, showingSavedCounts: true }, EXPIRED],
  [{ offline: true, showingSavedCounts: true, refreshInFlight: true }, OFFLINE],
  [{ resumedFromBackground: true, showingSavedCounts: true }, REFRESHING],
  [{ refreshTimedOut: true }, REFRESHING],
  [{ offline: true, resumedFromBackground: true }, null],
  [{ showingSavedCounts: true }, null],
])('says above the dashboard for %j: %s', (state, text) => {
  expect(homeSessionBanner(state)).toBe(text);
});

// The refresh counts as failed only if it is neither running nor timed out. So `false` alone gives
// the expired text, while a timeout still gives the refreshing one.
it('calls the session expired only when no refresh is left to wait for', () => {
  expect([
    dashboardAuthRecoveryMessage(false),
    dashboardAuthRecoveryMessage(true),
    dashboardAuthRecoveryMessage(false, { refreshTimedOut: true }),
  ]).toEqual([EXPIRED, REFRESHING, REFRESHING]);
});
