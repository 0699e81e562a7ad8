import { createActionGuard } from '@/core/actions/actionGuard';
import { tryRefreshSessionOnce } from '@/core/http/apiClient';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';

import { fetchCurrentUser, loginRequest } from './accountCalls';
import { setCachedUser } from './cachedUser';
import { endSession } from './endSession';
import { extractLoginPayload } from './loginPayload';
import { readStoredQuickLoginCredentials } from './quickSignIn';
import { setToken } from './secureTokenStore';
import { setServerClock } from './serverClock';
import { isSessionInactiveBeyondLimit, touchLastActive } from './sessionActivity';
import type { SessionStore } from './sessionStore';
import { mapUserFromApi, type SessionUser } from './sessionUser';
import { mergeAuthenticatedUser, stubUserFromAccessToken, userMatchesAccessToken } from './sessionUserRules';

const silentSignIn = createActionGuard();

/**
 * Reads the profile of the session's user again. Gives the user that is known afterwards, or null
 * when the server said nothing about anybody; then nothing has changed. Never fails.
 */
export async function loadProfile(store: SessionStore, mayRecover = true): Promise<SessionUser | null> {
  const epoch = currentAuthSessionEpoch();
  const { accessToken } = store.getState();
  if (!accessToken) return null;
  try {
    const profile = mapUserFromApi(await fetchCurrentUser(accessToken));
    return profile && !authSessionWasReplaced(epoch) ? keepProfile(store, accessToken, profile) : null;
  } catch (error) {
    const status = error instanceof ApiRequestError ? error.status : undefined;
    if (authSessionWasReplaced(epoch)) return null;
    if (status === 401) return recoverSession(store, mayRecover);
    return status === 403 ? store.getState().user : null;
  }
}

/** The same for a session in use, which need not do it again for a while. */
export async function refreshProfile(store: SessionStore): Promise<SessionUser | null> {
  const user = await loadProfile(store);
  if (user) store.setState({ profileReadAt: Date.now() });
  return user;
}

function keepProfile(store: SessionStore, token: string, profile: SessionUser): SessionUser | null {
  const { user } = store.getState();
  if (!userMatchesAccessToken(profile, token)) {
    const stub = stubUserFromAccessToken(token);
    if (stub) store.setState({ user: stub });
    return stub;
  }
  const merged = mergeAuthenticatedUser(userMatchesAccessToken(user, token) ? user : null, profile);
  // Before the session learns of it: the owners' edition may end it then, and nothing may be written after that.
  setCachedUser(merged);
  touchLastActive();
  // The screens redraw with the user: the same profile again is no reason to.
  if (JSON.stringify(merged) !== JSON.stringify(user)) store.setState({ user: merged });
  return merged;
}

/** The server refuses the token: a new one may help. Without one, only a session long unused ends. */
async function recoverSession(store: SessionStore, mayRecover: boolean): Promise<SessionUser | null> {
  const epoch = currentAuthSessionEpoch();
  const inactive = await isSessionInactiveBeyondLimit();
  if (authSessionWasReplaced(epoch)) return null;
  if (inactive) {
    await endSession(store);
    return null;
  }
  if (mayRecover) {
    const token = (await tryRefreshSessionOnce()) ?? (await silentQuickSignIn(store));
    if (authSessionWasReplaced(epoch)) return null;
    if (token) return loadProfile(store, false);
  }
  return store.getState().user;
}

/** Signs the same user in again with the saved credentials, without a word; gives the new token. */
async function silentQuickSignIn(store: SessionStore): Promise<string | null> {
  const token = await silentSignIn
    .run(async () => {
      const epoch = currentAuthSessionEpoch();
      const saved = await readStoredQuickLoginCredentials();
      if (!saved || authSessionWasReplaced(epoch)) return null;
      const reply = extractLoginPayload(await loginRequest(saved.identifier, saved.password));
      // The device may have kept the credentials of somebody else.
      const isSameUser = userMatchesAccessToken(store.getState().user, reply.token);
      if (!reply.token || !isSameUser || authSessionWasReplaced(epoch)) return null;
      touchLastActive();
      await renewAccessToken(store, reply.token);
      return reply.token;
    })
    .catch(() => null);
  return token ?? null;
}

/** The session goes on with a new token; the screens notice nothing. Fails when it could not be stored. */
export async function renewAccessToken(store: SessionStore, accessToken: string): Promise<void> {
  setServerClock(accessToken);
  store.setState({ accessToken });
  // A sign-in that still works stores its token itself, once the account is admitted.
  if (store.getState().token) await setToken(accessToken);
}
