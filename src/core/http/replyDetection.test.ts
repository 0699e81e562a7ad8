/*
 * Pins down how replies and errors are sorted: web pages against data, lost connections against
 * other failures, and usable waiting times against the rest.
 */
import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { isLikelyHtmlPayload, isLikelyOfflineError, readRetryAfterMs } from './replyDetection';

// In the fourth case the mark starts right after the 800 characters that are looked at, so it
// isn't found.
it.each([
  ['a page', '\n <!DOCTYPE html><p>Hello', true],
  ['a security check', '<title>Just a moment...</title>', true],
  ['plain text', 'Saved', false],
  ['a mark far down in a long text', `${'x'.repeat(800)}<html`, false],
  ['parsed JSON that mentions a page', { message: '<html' }, false],
])('tells %s', (_case, body, isPage) => {
  expect(isLikelyHtmlPayload(body)).toBe(isPage);
});

it('calls a request without a reply offline, unless it was cancelled', () => {
  const request: ApiRequest = { method: 'GET', url: '/user', baseURL: '', headers: {}, timeoutMs: 1 };
  const response = { status: 500, statusText: '', headers: {}, data: null, request };
  // The cancelled request has no reply either, so its code must be checked before the missing
  // response. The last error has the right message but the wrong class.
  const errors = [
    new ApiRequestError('Network Error', { code: 'ERR_NETWORK', request }),
    new ApiRequestError('timeout of 1ms exceeded', { code: 'ECONNABORTED', request }),
    new ApiRequestError('canceled', { code: 'ERR_CANCELED', request }),
    new ApiRequestError('Request failed with status code 500', { request, response }),
    new Error('Network Error'),
  ];
  expect(errors.map(isLikelyOfflineError)).toEqual([true, true, false, false, false]);
});

// 0.1 seconds would be 100 ms and is raised to 250; 120 seconds are cut to 60,000 ms. A date isn't
// a number and gives null.
it.each([
  ['2', 2000],
  ['0.1', 250],
  ['120', 60_000],
  ['0', null],
  ['Wed, 21 Oct 2026 07:28:00 GMT', null],
])('reads Retry-After %s', (value, wait) => {
  expect(readRetryAfterMs({ 'retry-after': value })).toBe(wait);
});
