import { deleteObsoleteListCaches } from '@/core/caches/sessionWipe';
import { clearSupplierFocus } from '@/core/caches/supplierFocus';
import { hydrateApiEnvironment, subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { tryRefreshSessionOnce } from '@/core/http/apiClient';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { registerPushTokenWithServer } from '@/core/push/pushRegistration';
import { isCustomerPortalRole, isDriverRole, isTruckOwnerRole } from '@/core/roles/roles';
import { getForegroundState, watchForegroundState } from '@/platform/appState';
import { watchOtherTabs } from '@/platform/otherTabs';

import { clearSessionState, endSession } from './endSession';
import { canUseEdition, rejectAccount } from './ownersEdition';
import { refreshProfile, renewAccessToken } from './profileLoad';
import { restoreSession } from './restoreSession';
import { getToken, TOKEN_CHANGED } from './secureTokenStore';
import { isSessionInactiveBeyondLimit, touchLastActive } from './sessionActivity';
import type { SessionState, SessionStore } from './sessionStore';
import { displayedRoleFromSession, sessionUserKey, sessionUserRole, userMatchesAccessToken } from './sessionUserRules';
import { registerSessionTokenBridge } from './tokenBridge';

const RENEWAL_MS = 30 * 60_000;
const PROFILE_MAX_AGE_MS = 5 * 60_000;

type End = () => void;

/**
 * Restores the session and keeps it up to date when time passes, the app comes back, the service changes or another tab
 * signs in or out.
 */
export function startSessionUpkeep(store: SessionStore): End {
  registerSessionTokenBridge(
    () => store.getState().accessToken,
    (token) => renewAccessToken(store, token),
  );
  const endings = [
    store.subscribe(() => refuseStrangers(store)),
    forEachValue(store, ({ token, accessToken }) => token && accessToken, renewRegularly),
    forEachValue(store, staffKey, registerPush),
    followForeground(store),
    subscribeApiEnvironment(() => followService(store)),
    watchOtherTabs((news) => news === TOKEN_CHANGED && followOtherTab(store)),
  ];
  deleteObsoleteListCaches();
  hydrateApiEnvironment().then(() => restoreSession(store));
  return () => {
    for (const end of endings) end();
  };
}

/**
 * Calls `begin` for each new value, and stops its work when the value changes. Nothing runs while the value is null.
 */
function forEachValue(
  store: SessionStore,
  pick: (state: SessionState) => string | null,
  begin: (state: SessionState) => End,
): End {
  let value: string | null = null;
  let end: End | null = null;
  const stop = store.subscribe(() => {
    const state = store.getState();
    const next = pick(state);
    if (next === value) return;
    value = next;
    end?.();
    end = next ? begin(state) : null;
  });
  return () => {
    stop();
    end?.();
  };
}

/** Sometimes only the loaded profile shows that the account can't use the owners' edition. */
function refuseStrangers(store: SessionStore): void {
  const { token, user } = store.getState();
  if (token && user && sessionUserRole(user) && !canUseEdition(user)) rejectAccount(store);
}

function renewRegularly(): End {
  const timer = setInterval(() => tryRefreshSessionOnce(), RENEWAL_MS);
  return () => clearInterval(timer);
}

/** Identifies the session of a staff member. Null for customers, truck owners and drivers. */
function staffKey({ token, user }: SessionState): string | null {
  const role = displayedRoleFromSession(user, token);
  const isStaff = !isCustomerPortalRole(role) && !isTruckOwnerRole(role) && !isDriverRole(role);
  const userKey = sessionUserKey(user);
  return token && userKey && isStaff ? `${token} ${userKey}` : null;
}

function registerPush({ token }: SessionState): End {
  if (token) registerPushTokenWithServer(token);
  return () => {};
}

function followForeground(store: SessionStore): End {
  let last = getForegroundState();
  return watchForegroundState((next) => {
    const isBack = last !== 'active' && next === 'active';
    last = next;
    if (isBack && store.getState().token) resume(store);
  });
}

async function resume(store: SessionStore): Promise<void> {
  const epoch = currentAuthSessionEpoch();
  const inactive = await isSessionInactiveBeyondLimit();
  if (authSessionWasReplaced(epoch)) return;
  if (inactive) {
    await endSession(store);
    return;
  }
  touchLastActive();
  if (Date.now() - store.getState().profileReadAt > PROFILE_MAX_AGE_MS) await refreshProfile(store);
}

/** Each service has its own session, so work for one service must not go on in the other. */
function followService(store: SessionStore): void {
  if (store.getState().loading) return;
  clearSessionState(store);
  restoreSession(store);
}

/** Called when another tab has renewed, begun or ended the session. All tabs share one session. */
async function followOtherTab(store: SessionStore): Promise<void> {
  const stored = await getToken().catch(() => undefined);
  const { submitting, token, accessToken, user } = store.getState();
  if (submitting || stored === undefined || stored === accessToken) return;
  if (token && userMatchesAccessToken(user, stored)) {
    store.setState({ accessToken: stored });
    return;
  }
  clearSupplierFocus(sessionUserKey(user));
  clearSessionState(store);
  await restoreSession(store);
}
