import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { API_UNAVAILABLE_USER_MESSAGE, parseApiError } from './errorSentences';
import { getLastApiFailureSnapshot } from './failureSnapshot';
import { SECURITY_CHECK_MESSAGE } from './replyDetection';
import { UNCONFIRMED_WRITE_MESSAGE } from './unconfirmedWrite';

const request: ApiRequest = {
  method: 'POST',
  url: '/invoices',
  baseURL: 'https://api.test/api/',
  headers: { Authorization: 'Bearer eyJhbGci.eyJzdWIi.c2ln' },
  timeoutMs: 1000,
};
const signIn: ApiRequest = { ...request, url: '/login', headers: {}, __qimSkipAuthRefresh: true };

function refused(status: number, data: unknown = null, sent = request): ApiRequestError {
  const response = { status, statusText: '', headers: {}, data, request: sent };
  return new ApiRequestError(`Request failed with status code ${status}`, { request: sent, response });
}

/** The error of a write that the server refused with status 200. */
function refusedWith(message: string): ApiRequestError {
  const response = { status: 200, statusText: 'OK', headers: {}, data: { success: false, message }, request };
  return new ApiRequestError(message, { request, response });
}

function unanswered(message: string, code = 'ERR_NETWORK', isUnconfirmedWrite = false): ApiRequestError {
  return new ApiRequestError(message, { code, request, isUnconfirmedWrite });
}

const timedOut = 'The request timed out. Check your connection and try again.';
const expired = 'Session expired. Sign in again to continue. What you have entered was kept.';
const serverError = 'A server error occurred. Try again later.';
const databaseError = "SQLSTATE[42S02]: Base table or view not found: 1146 Table 'harbo.fees' doesn't exist";
const tooLarge = 'What you sent is too large. Send a smaller file, or fewer files at once.';
const wrongFields = { message: 'Validation Error', errors: { amount_tzs: ['Too low.'], 'items.0.qty': ['Missing.'] } };

it.each<readonly [string, unknown, string]>([
  ['a time-out', unanswered('timeout of 1000 ms exceeded', 'ECONNABORTED'), timedOut],
  [
    'no network',
    unanswered('Network Error'),
    'Could not reach the server. If this device is online, the server may be unavailable.',
  ],
  ['a write of unknown outcome', unanswered('Network Error', 'ERR_NETWORK', true), UNCONFIRMED_WRITE_MESSAGE],
  ['the page of a failing host', refused(503, '<html>Service Unavailable</html>'), API_UNAVAILABLE_USER_MESSAGE],
  ['a security check', refused(403, '<html>Just a moment...</html>'), SECURITY_CHECK_MESSAGE],
  ['an ended session', refused(401, { message: 'Unauthenticated.' }), expired],
  ['a wrong password', refused(401, { message: 'Wrong e-mail or password.' }, signIn), 'Wrong e-mail or password.'],
  ['a refused sign-in without a word', refused(401, null, signIn), 'Fallback.'],
  [
    'wrong fields',
    refused(422, wrongFields),
    'Some fields need attention\n\nAmount tzs: Too low.\nItems — 0 — qty: Missing.',
  ],
  ['a reason outside of the message', refused(422, { success: false, error: 'No funds.' }), 'No funds.'],
  [
    'a list of reasons',
    refused(400, { message: ['Too low.', 'Too late.'], error: 'Bad Request' }),
    'Too low.\nToo late.',
  ],
  ['a refusal that sounds like a lost connection', refusedWith('The trip was aborted.'), 'The trip was aborted.'],
  ['a short text', refused(400, 'x'.repeat(400)), 'x'.repeat(400)],
  [
    'a long text',
    refused(400, 'x'.repeat(401)),
    'Unexpected response from the server. Try again, or use Profile → Copy debug info for support.',
  ],
  ["a database's error", refused(500, { message: `${databaseError} (SQL: select 'Asha')` }), serverError],
  ['the same with status 200', refusedWith(databaseError), serverError],
  ['too large a file', refused(413, '<html>413 Request Entity Too Large</html>'), tooLarge],
  ['a server error without a word', refused(500), serverError],
  ['an error of our own', new Error('Token missing in response.'), 'Token missing in response.'],
  ['nothing at all', undefined, 'Fallback.'],
])('puts %s into words', (_case, error, sentence) => {
  expect(parseApiError(error, 'Fallback.')).toBe(sentence);
});

it('keeps for support what happened, without tokens and passwords', () => {
  const user = { email: 'asha@haulage.test', password: 'letmein' };
  parseApiError(refused(500, { access_token: 'opaque', data: JSON.stringify(user), note: 'eyJhbGci.eyJzdWIi.c2ln' }));

  const snapshot = getLastApiFailureSnapshot();
  expect(snapshot).toMatchObject({ method: 'POST', url: 'https://api.test/api/invoices' });
  expect(snapshot?.technical).toContain('http_status=500\nPOST https://api.test/api/invoices\nbody_json=');
  expect(snapshot?.technical).toContain('asha@haulage.test');
  expect(snapshot?.technical).not.toMatch(/opaque|letmein|eyJ/);

  parseApiError(refused(500, { message: databaseError, trace: ['Asha'] }));
  expect(getLastApiFailureSnapshot()?.technical).toMatch(/\nSQLSTATE\[42S02\]$/);
});
