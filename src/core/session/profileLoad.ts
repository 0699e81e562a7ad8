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
import { setServerClockFromToken } from './serverClock';
import { isSessionInactiveBeyondLimit, touchLastActive } from './sessionActivity';
import type { SessionStore } from './sessionStore';
import { mapUserFromApi, type SessionUser } from './sessionUser';
import { mergeAuthenticatedUser, stubUserFromAccessToken, userMatchesAccessToken } from './sessionUserRules';

const silentSignIn = createActionGuard();

/**
 * Reloads the profile of the signed-in user. Returns the user afterwards, or null if the server returned no user; then
 * nothing has changed. Never throws.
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

/** Reloads the profile and saves the time, so that it isn't reloaded again too soon. */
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
  // Must come before `setState`, which may end the session in the owners' edition. After that, nothing may be saved.
  setCachedUser(merged);
  touchLastActive();
  // All screens redraw when the user changes, so the same profile isn't set again.
  if (JSON.stringify(merged) !== JSON.stringify(user)) store.setState({ user: merged });
  return merged;
}

/** Tries to get a new token. If that fails, the session goes on, unless it hasn't been used for days. */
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

/** Signs the same user in again with the saved credentials, without asking. Returns the new token. */
async function silentQuickSignIn(store: SessionStore): Promise<string | null> {
  const token = await silentSignIn
    .run(async () => {
      const epoch = currentAuthSessionEpoch();
      const saved = await readStoredQuickLoginCredentials();
      if (!saved || authSessionWasReplaced(epoch)) return null;
      const reply = extractLoginPayload(await loginRequest(saved.identifier, saved.password));
      // The saved credentials may belong to another user.
      const isSameUser = userMatchesAccessToken(store.getState().user, reply.token);
      if (!reply.token || !isSameUser || authSessionWasReplaced(epoch)) return null;
      touchLastActive();
      await renewAccessToken(store, reply.token);
      return reply.token;
    })
    .catch(() => null);
  return token ?? null;
}

/** Replaces the session's token without redrawing the screens. Throws if the token can't be stored. */
export async function renewAccessToken(store: SessionStore, accessToken: string): Promise<void> {
  setServerClockFromToken(accessToken);
  store.setState({ accessToken });
  // During a sign-in, the token is stored later, once the account is accepted.
  if (store.getState().token) await setToken(accessToken);
}
