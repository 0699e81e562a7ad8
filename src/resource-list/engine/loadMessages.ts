import { offlineModuleListHint } from '@/core/caches/savedDataBanner';
import { parseApiError } from '@/core/http/errorSentences';
import { isRateLimitedOrThrottleError, isRequestTimeoutError } from '@/core/http/errorTests';
import { isLikelyOfflineError } from '@/core/http/replyDetection';

export const RELOAD_TAKES_LONG = 'Refresh did not finish. Tap Retry. Your form was kept.';

export function failureMessage(error: unknown, title: string): string {
  return parseApiError(error, `Failed to fetch ${title.toLowerCase()}.`);
}

/** True when the list itself is all right and only couldn't be had just now. */
export function isPassingFailure(error: unknown, message: string): boolean {
  return isLikelyOfflineError(error) || isRequestTimeoutError(error) || isTurnedAwayForNow(error, message);
}

/** What the user reads over rows that this device had saved; null where the list will soon be asked again. */
export function savedRowsMessage(error: unknown, message: string, savedAt: number): string | null {
  if (isTurnedAwayForNow(error, message)) return null;
  const hint = offlineModuleListHint(savedAt);
  return isRequestTimeoutError(error) ? `${hint} Server is slow — pull Load to retry.` : hint;
}

function isTurnedAwayForNow(error: unknown, message: string): boolean {
  return isRateLimitedOrThrottleError(error) || message.toLowerCase().includes('too many requests queued');
}

export function cutListMessage(title: string): string {
  return `Not all ${title.toLowerCase()} could be loaded. Tap Retry to load the rest.`;
}
