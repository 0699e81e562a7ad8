import type { ApiReply } from './apiRequest';
import { ApiRequestError } from './apiRequestError';

/** Shown if a web page came instead of data. Other code recognises such errors by this text. */
export const SECURITY_CHECK_MESSAGE =
  'A security check has blocked this request. Try again in a moment or switch network. If it keeps happening, tell your administrator.';

/** Shown if the server's answer was empty. */
export const EMPTY_ANSWER_MESSAGE = 'The server answered without any data. Try again in a moment.';

const SNIFFED_CHARACTERS = 800;
const PAGE_MARKS = [
  '<html',
  'checking your browser',
  'just a moment',
  'cf-browser-verification',
  'cloudflare',
  'attention required',
  'enable javascript',
  '403 forbidden',
  'forbidden</title>',
];

/** True for a text that looks like a web page, which a security check or a failing host sends. */
export function isLikelyHtmlPayload(body: unknown): boolean {
  if (typeof body !== 'string') return false;
  const start = body.trim().slice(0, SNIFFED_CHARACTERS).toLowerCase();
  return start.startsWith('<!doctype') || PAGE_MARKS.some((mark) => start.includes(mark));
}

/**
 * True for an empty answer, `null` or plain text, as a server sends them that is partly down. A DELETE may have an
 * empty answer, and so may statuses such as 201 and 204.
 */
export function isEmptyAnswer({ status, data, request }: ApiReply): boolean {
  if (status !== 200) return false;
  const isEmpty = (data ?? null) === null || (typeof data === 'string' && data.trim() === '');
  return isEmpty ? request.method !== 'DELETE' : typeof data === 'string' || data === false;
}

/** True if no server was reached or none answered in time. False for a cancelled request. */
export function isLikelyOfflineError(error: unknown): boolean {
  if (!(error instanceof ApiRequestError) || error.code === 'ERR_CANCELED') return false;
  const gotNoReply = error.request !== undefined && error.response === undefined;
  return error.code === 'ERR_NETWORK' || error.message === 'Network Error' || gotNoReply;
}

/** How long the server asks the app to wait, at most a minute. Null if unknown. */
export function readRetryAfterMs(headers: Readonly<Record<string, string>> | undefined): number | null {
  const seconds = Number(headers?.['retry-after'] ?? headers?.['Retry-After']);
  if (!Number.isFinite(seconds) || seconds <= 0) return null;
  return Math.min(60_000, Math.max(250, Math.floor(seconds * 1000)));
}
