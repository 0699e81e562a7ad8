import { scheduleCommonListWarmup } from '@/core/caches/listWarmup';
import { clearOutgrownLists } from '@/core/caches/sessionWipe';
import { clearSupplierFocus } from '@/core/caches/supplierFocus';
import { hydrateApiEnvironment, subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { tryRefreshSessionOnce } from '@/core/http/apiClient';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { registerPushTokenWithServer } from '@/core/push/pushRegistration';
import { isCustomerPortalRole, isDriverRole, isTruckOwnerRole } from '@/core/roles/roles';
import { foregroundState, onForegroundChange } from '@/platform/appState';
import { onOtherTabs } from '@/platform/otherTabs';

import { endSession, leaveSession } from './endSession';
import { editionAdmits, refuseAccount } from './ownersEdition';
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

/** Restores the session and follows whatever bears on it: the clock, the device, the service, other tabs. */
export function startUpkeep(store: SessionStore): End {
  registerSessionTokenBridge(
    () => store.getState().accessToken,
    (token) => renewAccessToken(store, token),
  );
  const endings = [
    store.subscribe(() => refuseStrangers(store)),
    forEachValue(store, ({ token, accessToken }) => token && accessToken, renewRegularly),
    forEachValue(store, staffKey, serveStaff),
    followForeground(store),
    subscribeApiEnvironment(() => followService(store)),
    onOtherTabs((news) => news === TOKEN_CHANGED && followOtherTab(store)),
  ];
  clearOutgrownLists();
  hydrateApiEnvironment().then(() => restoreSession(store));
  return () => {
    for (const end of endings) end();
  };
}

/** Begins something for each new value and ends it when the value changes; without a value nothing goes on. */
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

/** A profile may tell only now that the account has no place in the owners' edition. */
function refuseStrangers(store: SessionStore): void {
  const { token, user } = store.getState();
  if (token && user && sessionUserRole(user) && !editionAdmits(user)) refuseAccount(store);
}

function renewRegularly(): End {
  const timer = setInterval(() => tryRefreshSessionOnce(), RENEWAL_MS);
  return () => clearInterval(timer);
}

/** One text for each session of the company's staff; null for everybody else. */
function staffKey({ token, user }: SessionState): string | null {
  const role = displayedRoleFromSession(user, token);
  const isStaff = !isCustomerPortalRole(role) && !isTruckOwnerRole(role) && !isDriverRole(role);
  const userKey = sessionUserKey(user);
  return token && userKey && isStaff ? `${token} ${userKey}` : null;
}

function serveStaff({ token, user }: SessionState): End {
  if (!token) return () => {};
  registerPushTokenWithServer(token);
  return scheduleCommonListWarmup(token, sessionUserKey(user));
}

function followForeground(store: SessionStore): End {
  let last = foregroundState();
  return onForegroundChange((next) => {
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

/** Each service has a session of its own. Nothing that is under way for one may end in the other. */
function followService(store: SessionStore): void {
  if (store.getState().loading) return;
  leaveSession(store);
  restoreSession(store);
}

/** Another tab has renewed, begun or ended the session that this one shares with it. */
async function followOtherTab(store: SessionStore): Promise<void> {
  const stored = await getToken().catch(() => undefined);
  const { submitting, token, accessToken, user } = store.getState();
  if (submitting || stored === undefined || stored === accessToken) return;
  if (token && userMatchesAccessToken(user, stored)) {
    store.setState({ accessToken: stored });
    return;
  }
  clearSupplierFocus(sessionUserKey(user));
  leaveSession(store);
  await restoreSession(store);
}
