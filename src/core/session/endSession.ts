import { clearModuleListMemory } from '@/core/caches/listCaches';
import { clearSessionDataCaches } from '@/core/caches/sessionWipe';
import { clearSupplierFocus } from '@/core/caches/supplierFocus';
import { getApiBaseUrl } from '@/core/http/apiBase';
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { unregisterPushTokenWithServer } from '@/core/push/pushRegistration';
import { clearStartupNavigation } from '@/core/startup/sessionNav';

import { logoutRequest } from './accountCalls';
import { clearCachedUser } from './cachedUser';
import { clearToken } from './secureTokenStore';
import { clearLastActive } from './sessionActivity';
import { type SessionStore, SIGNED_OUT } from './sessionStore';
import type { SessionUser } from './sessionUser';
import { sessionUserKey } from './sessionUserRules';

/** Ends the session in the running app. What the device has stored stays. */
export function clearSessionState(store: SessionStore): void {
  beginAuthSessionChange();
  clearStartupNavigation();
  clearModuleListMemory();
  store.setState(SIGNED_OUT);
}

/** Ends the session on this device and deletes its data. The saved quick sign-in stays. */
export async function endSession(
  store: SessionStore,
  user: Pick<SessionUser, 'id' | 'email'> | null = store.getState().user,
): Promise<void> {
  clearSessionState(store);
  await Promise.all([
    clearToken(),
    clearCachedUser(),
    clearLastActive(),
    clearSessionDataCaches(),
    clearSupplierFocus(sessionUserKey(user)),
  ]);
}

/** Ends the session because the user wants to, and tells the server in the background. */
export async function signOut(store: SessionStore): Promise<void> {
  const token = store.getState().accessToken;
  const ended = endSession(store);
  if (token) tellServer(token);
  await ended;
}

/** The order matters: after the logout, the server would refuse to remove the device's push token. */
async function tellServer(token: string): Promise<void> {
  // The user may switch to the other service before both requests are done.
  const apiBase = getApiBaseUrl();
  await unregisterPushTokenWithServer(token, apiBase);
  await logoutRequest(token, apiBase);
}
