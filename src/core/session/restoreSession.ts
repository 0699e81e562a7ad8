import { clearSessionDataCaches } from '@/core/caches/sessionWipe';
import { tryRefreshSessionOnce } from '@/core/http/apiClient';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isTruckOwnerRole } from '@/core/roles/roles';

import { clearCachedUser, getCachedUser, setCachedUser } from './cachedUser';
import { endSession } from './endSession';
import { loadProfile } from './profileLoad';
import { getToken } from './secureTokenStore';
import { isServerTimeKnown, setEarliestServerTime } from './serverClock';
import { isSessionInactiveBeyondLimit } from './sessionActivity';
import type { SessionStore } from './sessionStore';
import { sessionUserRole, stubUserFromAccessToken, userMatchesAccessToken } from './sessionUserRules';

/**
 * Restores the session that the device has stored for the current service, and then loads the profile from the server.
 */
export async function restoreSession(store: SessionStore): Promise<void> {
  const epoch = currentAuthSessionEpoch();
  const isOver = () => authSessionWasReplaced(epoch);

  const [token, cached] = await Promise.all([getToken().catch(() => null), getCachedUser()]);
  const inactive = token !== null && (await isSessionInactiveBeyondLimit());
  if (isOver()) return;
  if (inactive) {
    await endSession(store, cached);
    store.setState({ loading: false });
    return;
  }
  const own = cached && userMatchesAccessToken(cached, token) ? { ...cached, role_names: [] } : null;
  if (token && !own) {
    await Promise.all([clearCachedUser(), clearSessionDataCaches()]);
    if (isOver()) return;
  }
  if (token) setEarliestServerTime(token);
  store.setState({ loading: false, token, accessToken: token, user: own ?? stubUserFromAccessToken(token) });

  const profile = await loadProfile(store);
  // Browsers may hide the date of the server's answer. A new token contains the server's time as well.
  if (profile && !isServerTimeKnown()) void tryRefreshSessionOnce();
  if (!profile || !isTruckOwnerRole(sessionUserRole(profile))) return;
  await clearSessionDataCaches();
  // Clearing the caches has also deleted the device's copy of the user.
  if (!isOver()) setCachedUser(profile);
}
