import { offlineModuleListHint } from '@/core/caches/savedDataBanner';
import { parseApiError } from '@/core/http/errorSentences';
import { isRateLimitedOrThrottleError, isRequestTimeoutError } from '@/core/http/errorTests';
import { isLikelyOfflineError } from '@/core/http/replyDetection';

export const INCOMPLETE_LIST_MESSAGE =
  "Couldn't load all records, so there are no totals and exports. Tap Retry, or search for a record.";
export const SLOW_RELOAD_MESSAGE = 'Refresh did not finish. Tap Retry. Your form was kept.';

export function listLoadFailureMessage(error: unknown, title: string): string {
  return parseApiError(error, `Failed to fetch ${title.toLowerCase()}.`);
}

/** True for temporary failures: offline, a timeout, or a busy server. */
export function isTemporaryFailure(error: unknown, message: string): boolean {
  return isLikelyOfflineError(error) || isRequestTimeoutError(error) || isTurnedAwayForNow(error, message);
}

/** Shown with cached rows. Null if the server was only busy. */
export function cachedRowsMessage(error: unknown, message: string, savedAt: number): string | null {
  if (isTurnedAwayForNow(error, message)) return null;
  const hint = offlineModuleListHint(savedAt);
  return isRequestTimeoutError(error) ? `${hint} Server is slow — pull Load to retry.` : hint;
}

function isTurnedAwayForNow(error: unknown, message: string): boolean {
  return isRateLimitedOrThrottleError(error) || message.toLowerCase().includes('too many requests queued');
}
