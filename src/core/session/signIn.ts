/*
 * Signs a user in with a password and turns each failure into a sentence for the screen. The store
 * first gets the access token and a user, which is enough to load the profile. `token` follows
 * only after the account has passed the edition check and the access token has been saved. After
 * the longer waits the session epoch is compared, so that a sign-in overtaken by another session
 * stops without touching the newer one.
 */
import { clearSessionDataCaches } from '@/core/caches/sessionWipe';
import { readLaravelEnvelopeFailureMessage } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { registerPushTokenWithServer } from '@/core/push/pushRegistration';

import { diagnoseApiConnectivity, loginRequest } from './accountCalls';
import { clearCachedUser } from './cachedUser';
import { clearSessionState, endSession } from './endSession';
import { extractLoginPayload } from './loginPayload';
import { canUseEdition, rejectAccount } from './ownersEdition';
import { refreshProfile } from './profileLoad';
import { maybePromptSaveQuickLogin } from './quickSignIn';
import { setToken } from './secureTokenStore';
import { setServerClockFromToken } from './serverClock';
import { touchLastActive } from './sessionActivity';
import type { SessionStore } from './sessionStore';
import { mapUserFromApi, type SessionUser } from './sessionUser';
import { sessionUserRole, stubUserFromAccessToken, userMatchesAccessToken } from './sessionUserRules';
import type { LoginOptions } from './useAuth';

const OWNERS_ONLY =
  'Owner Harbo is only for accounts with the Truck Owner role. Use CEO-HARBO or HARBO MANAGEMENT for staff sign-in.';

/** Throws an error whose message can be shown to the user. */
export async function signIn(
  store: SessionStore,
  identifier: string,
  password: string,
  { suggestBiometricSave }: LoginOptions = {},
): Promise<void> {
  try {
    const reply = await loginRequest(identifier, password);
    const { token, user } = extractLoginPayload(reply);
    if (!token) throw new Error(readLaravelEnvelopeFailureMessage(reply) ?? 'Token missing in response.');
    const opened = await openSession(store, token, mapUserFromApi(user));
    if (opened && suggestBiometricSave) maybePromptSaveQuickLogin(identifier, password);
  } catch (error) {
    throw new Error(await sentenceFor(error));
  }
}

/**
 * Opens the session after the server has accepted the password. Returns false if another session has begun meanwhile.
 */
async function openSession(store: SessionStore, token: string, named: SessionUser | null): Promise<boolean> {
  setServerClockFromToken(token);
  clearSessionState(store);
  // Read after the clearing, so that a change made by the clearing itself can't look like another
  // session.
  const epoch = currentAuthSessionEpoch();
  await Promise.all([clearCachedUser(), clearSessionDataCaches()]);
  if (authSessionWasReplaced(epoch)) return false;
  touchLastActive();

  // The reply's user counts only if its id equals the one in the token. Otherwise the token's own
  // id and role stand in until the profile arrives.
  const own = userMatchesAccessToken(named, token) ? named : null;
  store.setState({ accessToken: token, user: own ?? stubUserFromAccessToken(token) });
  const isComplete = own !== null && sessionUserRole(own) !== '';
  // The edition check needs a role. If the reply gave none, the profile must be loaded first, and
  // the reply's user is the last resort.
  const account = (isComplete ? own : await refreshProfile(store)) ?? named;
  if (authSessionWasReplaced(epoch)) return false;
  if (account && !canUseEdition(account)) {
    await rejectAccount(store);
    throw new Error(OWNERS_ONLY);
  }

  // The token may have been renewed while the profile was loaded.
  const accessToken = store.getState().accessToken ?? token;
  // If the token can't be saved, the session that is already in the store is ended before the
  // error goes on to the caller.
  try {
    await setToken(accessToken);
  } catch (error) {
    await endSession(store);
    throw error;
  }
  if (authSessionWasReplaced(epoch)) return false;
  store.setState({ token: accessToken });
  registerPushTokenWithServer(accessToken);
  // Not awaited, because the role is already known and the rest of the profile can arrive after
  // the sign-in.
  if (isComplete) refreshProfile(store);
  return true;
}

async function sentenceFor(error: unknown): Promise<string> {
  const sentence = parseApiError(error, 'Unable to login right now.');
  // Only errors that look like a lost connection wait for the diagnosis. A refused password gets
  // its sentence at once.
  const diagnosis = isLikelyOfflineError(error) ? await diagnoseApiConnectivity() : null;
  return diagnosis ? `${sentence}\n\nDiagnostics: ${diagnosis}` : sentence;
}
