import { isJsonRecord } from '@/core/json/jsonRecord';

import { ApiRequestError } from './apiRequestError';
import { classifyTransportIssue } from './transportIssues';

export function hasErrorStatus(error: unknown, ...statuses: readonly number[]): boolean {
  return error instanceof ApiRequestError && statuses.includes(error.status ?? 0);
}

/** True if the server doesn't know the address, because it is older or newer than the app. False for a refusal. */
export function isUnknownAddressError(error: unknown): boolean {
  return hasErrorStatus(error, 404, 405, 501);
}

export function isNotFoundError(error: unknown): boolean {
  return hasErrorStatus(error, 404);
}

export function isRequestTimeoutError(error: unknown): boolean {
  const text = thrownText(error).toLowerCase();
  if (text.includes('timed out') || text.includes('timeout')) return true;
  return (
    error instanceof ApiRequestError &&
    (error.code === 'ECONNABORTED' || classifyTransportIssue(error.message) === 'timeout')
  );
}

export function isRateLimitedOrThrottleError(error: unknown): boolean {
  if (hasErrorStatus(error, 429, 503)) return true;
  const text = thrownText(error).toLowerCase();
  return ['too many attempt', 'rate limit', 'service unavailable'].some((sign) => text.includes(sign));
}

/** True if the server would refuse the write every time it is sent. */
export function isNonRetryableMutationError(error: unknown): boolean {
  if (hasErrorStatus(error, 401, 403, 404, 422)) return true;
  const texts = `${thrownText(error)}\n${serverText(error)}`.toLowerCase();
  return ['migration', 'not available', 'validation'].some((sign) => texts.includes(sign));
}

/** True if the server doesn't know the address, so that another address may work. */
export function isMissingRouteLikeError(error: unknown): boolean {
  return hasErrorStatus(error, 404, 405) || mentionsMissingRoute(error);
}

/** Checks only the words of the error, because a 404 may also mean that the record is missing. */
export function mentionsMissingRoute(error: unknown): boolean {
  const text = (
    isJsonRecord(error) && typeof error.message === 'string' ? error.message : thrownText(error)
  ).toLowerCase();
  if (namesMissingRoute(text) || text.includes('api/balance-transfer')) return true;
  if (!(error instanceof ApiRequestError)) return false;
  if (serverText(error).toLowerCase().includes('api/balance-transfer')) return true;
  const words = scalarTexts(error.response?.data).join(' ').toLowerCase();
  return namesMissingRoute(words) || (words.includes('not found') && words.includes('balance-transfer'));
}

function namesMissingRoute(text: string): boolean {
  return text.includes('route') && text.includes('could not be found');
}

function scalarTexts(value: unknown): readonly string[] {
  if (typeof value === 'object' && value !== null) return Object.values(value).flatMap(scalarTexts);
  return (value ?? null) === null ? [] : [String(value)];
}

/** The message in the server's answer, or the whole answer if it is text. */
function serverText(error: unknown): string {
  const body = error instanceof ApiRequestError ? error.response?.data : null;
  return String((isJsonRecord(body) ? body.message : typeof body === 'string' ? body : null) ?? '');
}

function thrownText(error: unknown): string {
  return error instanceof Error ? error.message : String(error ?? '');
}

/** The error as one text, for callers that search it for words about a missing route. */
export function stringifyErrorForMatch(error: unknown): string {
  if (error instanceof ApiRequestError) {
    const body = error.response?.data;
    return `${error.message} ${error.status ?? ''} ${typeof body === 'string' ? body : asJson(body ?? {})}`;
  }
  return typeof error === 'object' && error !== null && !(error instanceof Error) ? asJson(error) : thrownText(error);
}

function asJson(value: unknown): string {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}
