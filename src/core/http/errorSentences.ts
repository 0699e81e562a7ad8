import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { SESSION_EXPIRED_SIGN_IN_AGAIN } from '@/core/session/sessionTexts';

import { readHostFromApiBaseUrl } from './apiBase';
import { ApiRequestError } from './apiRequestError';
import { hideDatabaseDetails, SERVER_ERROR_MESSAGE } from './databaseErrors';
import { recordApiFailureSnapshot } from './failureSnapshot';
import {
  EMPTY_ANSWER_MESSAGE,
  isLikelyHtmlPayload,
  isLikelyOfflineError,
  SECURITY_CHECK_MESSAGE,
} from './replyDetection';
import { buildTechnicalApiErrorDetail, requestLabelForError } from './technicalErrorDetail';
import { classifyTransportIssue, userMessageForTransportKind } from './transportIssues';
import { isUnconfirmedWriteError, UNCONFIRMED_WRITE_MESSAGE } from './unconfirmedWrite';
import { combineUserFacingApiMessage, flattenApiErrorSidecars, readRefusalReason } from './validationMessages';

export const API_UNAVAILABLE_USER_MESSAGE =
  'The server is not responding right now, so nothing was saved. Wait until the server is back, then try again.';
const TOO_LARGE = 'What you sent is too large. Send a smaller file, or fewer files at once.';
export const WORKFLOW_API_UNAVAILABLE = "The server can't do this yet. Ask your administrator to update it.";

const SECURITY_PAGE_NOTE =
  'The server returned a security check page instead of API JSON (often Cloudflare / WAF). Administrator may need to allow API routes for mobile apps or relax bot protection on /api/*.';
const ROUTE_DEPLOY_HINT = 'The server may be too old for this. Ask your administrator to update it.';

/** Turns any error into one sentence for the user, and saves the details for support. */
export function parseApiError(error: unknown, fallback = 'Request failed.'): string {
  if (!(error instanceof ApiRequestError)) {
    const sentence = thrownSentence(error) ?? fallback;
    recordApiFailureSnapshot(sentence, buildTechnicalApiErrorDetail(error) || sentence);
    return sentence;
  }
  const sentence = userMessageForRequestError(error, fallback);
  const detail = buildTechnicalApiErrorDetail(error);
  const blocked = isLikelyHtmlPayload(error.response?.data) || error.message === SECURITY_CHECK_MESSAGE;
  const { method, url } = requestLabelForError(error);
  recordApiFailureSnapshot(sentence, blocked ? `${SECURITY_PAGE_NOTE}\n\n${detail}` : detail, method, url);
  return sentence;
}

function thrownSentence(error: unknown): string | null {
  if (error instanceof Error && error.message.trim()) return hideDatabaseDetails(error.message);
  return (error ?? null) === null ? null : String(error);
}

/** The first matching case decides. */
export function userMessageForRequestError(error: ApiRequestError, fallback: string): string {
  // Comes first, because other sentences may say that nothing was saved.
  if (isUnconfirmedWriteError(error)) return UNCONFIRMED_WRITE_MESSAGE;

  const { message, response, status = 0 } = error;
  if (status === 413) return TOO_LARGE;
  const body = response?.data;
  if (typeof body === 'string' && isLikelyHtmlPayload(body)) {
    return isHostingerUnavailableHtml(body, status) ? API_UNAVAILABLE_USER_MESSAGE : SECURITY_CHECK_MESSAGE;
  }
  if (message === SECURITY_CHECK_MESSAGE || message === EMPTY_ANSWER_MESSAGE) return message;
  // If there is a reply, the connection worked, and words such as "aborted" come from the server.
  if (!response) {
    const kind = error.code === 'ECONNABORTED' ? 'timeout' : classifyTransportIssue(message);
    if (kind === 'timeout' || kind === 'reset' || isLikelyOfflineError(error)) {
      return userMessageForTransportKind(kind, readHostFromApiBaseUrl());
    }
  }
  if (status === 429) return 'The server is busy (too many requests). Please wait a minute and try again.';
  if (status === 401 && !isRefusedSignIn(error)) return SESSION_EXPIRED_SIGN_IN_AGAIN;
  return serverSentence(body) || sentenceForStatus(error) || fallback;
}

/** A sign-in request carries no token. If it is refused, the password was wrong, and no session has expired. */
function isRefusedSignIn({ status, request }: ApiRequestError): boolean {
  return status === 401 && request?.__qimSkipAuthRefresh === true && !request.headers.Authorization;
}

function serverSentence(body: unknown): string {
  if (typeof body === 'string') {
    return body.trim() && body.length > 400
      ? 'Unexpected response from the server. Try again, or use Profile → Copy debug info for support.'
      : hideDatabaseDetails(body.trim());
  }
  if (!isJsonRecord(body)) return '';
  return combineUserFacingApiMessage(fieldText(body.message), flattenApiErrorSidecars(body));
}

function sentenceForStatus(error: ApiRequestError): string {
  const { message, response, status = 0 } = error;
  if (message.toLowerCase().includes('security check page')) return SECURITY_CHECK_MESSAGE;
  if (!message.startsWith('Request failed with status code')) return message;
  if (isRefusedSignIn(error)) return '';
  if (status === 403) return 'You do not have permission for this action.';
  if (status === 404) return 'This resource was not found on the server.';
  if (status >= 500) return SERVER_ERROR_MESSAGE;
  return hideDatabaseDetails(readRefusalReason(response?.data)) || message;
}

/**
 * True for the page that the hosting provider shows while the server is down. False for the page of a security check.
 */
export function isHostingerUnavailableHtml(html: string, status?: number): boolean {
  const page = html.toLowerCase();
  const has = (signs: readonly string[]) => signs.some((sign) => page.includes(sign));
  const checks = ['checking your browser', 'just a moment', 'cf-browser', 'imunify', 'captcha', 'attention required'];
  if (has(checks)) return false;
  return [502, 503, 504].includes(status ?? 0) || has(['503 service', 'temporarily busy', 'service unavailable']);
}

/** For features that the server may not have yet. If so, adds a hint that it needs an update. */
export function parseApiErrorWithRouteDeployHint(error: unknown, fallback?: string): string {
  const sentence = parseApiError(error, fallback);
  const lower = sentence.toLowerCase();
  return lower.includes('could not be found') && lower.includes('route')
    ? `${sentence}\n\n${ROUTE_DEPLOY_HINT}`
    : sentence;
}

export function workflowUnavailableMessage(error: unknown, fallback?: string): string {
  const missing = error instanceof ApiRequestError && [404, 405, 501].includes(error.status ?? 0);
  return missing ? WORKFLOW_API_UNAVAILABLE : parseApiError(error, fallback);
}
