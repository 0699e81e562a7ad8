import { ApiRequestError } from '@/core/http/apiRequestError';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

export const SESSION_EXPIRED_SIGN_IN_AGAIN =
  'Session expired. Sign in again to continue. What you have entered was kept.';
export const STALE_HOME_COUNTS_HINT =
  'Showing last saved counts. Session is refreshing. What you have entered was kept.';
export const STALE_HOME_OFFLINE_HINT =
  'Showing last saved counts. You appear to be offline. What you have entered was kept.';

/** True if the server refused the session's token, whatever the status. */
export function isExpiredAuthError(error: unknown): boolean {
  const reply = error instanceof ApiRequestError ? error.response : undefined;
  if (reply?.status === 401) return true;
  const serverText = isJsonRecord(reply?.data) ? reply.data.message : reply?.data;
  const ownText = isJsonRecord(error) ? error.message : error;
  const text = `${fieldText(serverText)} ${fieldText(ownText)}`.toLowerCase();
  return text.includes('invalid or expired token') || text.includes('session expired');
}

/** If loading fails, dashboard tiles keep their saved numbers without a message, unless the session has expired. */
export function shouldSwallowDashboardFetchError(error: unknown): boolean {
  return !isExpiredAuthError(error);
}

export interface HomeSessionState {
  readonly refreshInFlight?: boolean;
  readonly refreshTimedOut?: boolean;
  readonly refreshFailed?: boolean;
  readonly showingSavedCounts?: boolean;
  readonly offline?: boolean;
  readonly resumedFromBackground?: boolean;
}

/** The text above the dashboard. Null if there is nothing to say. */
export function homeSessionBanner(state: HomeSessionState): string | null {
  const refreshing = state.refreshInFlight || state.refreshTimedOut;
  if (state.refreshFailed) return SESSION_EXPIRED_SIGN_IN_AGAIN;
  if (state.showingSavedCounts && state.offline) return STALE_HOME_OFFLINE_HINT;
  if (refreshing || (state.showingSavedCounts && state.resumedFromBackground)) return STALE_HOME_COUNTS_HINT;
  return null;
}

/**
 * The text above the dashboard after a tile found the session expired. It asks the user to sign in only if no token
 * refresh can help.
 */
export function dashboardAuthRecoveryMessage(
  refreshInFlight: boolean,
  state: Omit<HomeSessionState, 'refreshInFlight' | 'refreshFailed'> = {},
): string | null {
  return homeSessionBanner({ ...state, refreshInFlight, refreshFailed: !refreshInFlight && !state.refreshTimedOut });
}
