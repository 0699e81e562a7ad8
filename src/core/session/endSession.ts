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

/** Lets go of the session in this run of the app. What the device keeps of it stays. */
export function leaveSession(store: SessionStore): void {
  beginAuthSessionChange();
  clearStartupNavigation();
  clearModuleListMemory();
  store.setState(SIGNED_OUT);
}

/** Ends the session on this device. The quick sign-in stays for the next time. */
export async function endSession(
  store: SessionStore,
  user: Pick<SessionUser, 'id' | 'email'> | null = store.getState().user,
): Promise<void> {
  leaveSession(store);
  await Promise.all([
    clearToken(),
    clearCachedUser(),
    clearLastActive(),
    clearSessionDataCaches(),
    clearSupplierFocus(sessionUserKey(user)),
  ]);
}

/** The same at the user's wish: the server is told as well, as soon as it can be reached. */
export async function signOut(store: SessionStore): Promise<void> {
  const token = store.getState().accessToken;
  const ended = endSession(store);
  if (token) tellServer(token);
  await ended;
}

/** In this order: after the logout the server would refuse to forget the device. */
async function tellServer(token: string): Promise<void> {
  // The user may have gone over to the other service before both are done.
  const apiBase = getApiBaseUrl();
  await unregisterPushTokenWithServer(token, apiBase);
  await logoutRequest(token, apiBase);
}
