import { parseApiError } from '@/core/http/errorSentences';
import { clearSessionExpiry } from '@/core/http/sessionExpiry';
import { belongToDifferentUsers } from '@/core/http/tokenRefresh';
import { reloadVisibleScreens } from '@/core/server-calls/autoReload';

import { loginRequest } from './accountCalls';
import { extractLoginPayload } from './loginPayload';
import { touchLastActive } from './sessionActivity';
import { applyRefreshedAccessToken, readSessionAccessToken } from './tokenBridge';

/**
 * Continues the expired session of the same user. Open screens and typed text stay. Throws an error whose message can
 * be shown to the user.
 */
export async function signInAgain(identifier: string, password: string): Promise<void> {
  const reply = await loginRequest(identifier, password).catch((error: unknown) => {
    throw new Error(parseApiError(error, 'Unable to login right now.'));
  });
  const { token } = extractLoginPayload(reply);
  if (!token) throw new Error('Unable to login right now.');
  if (belongToDifferentUsers(token, readSessionAccessToken()))
    throw new Error('This is another account. Sign in with the one you used before.');
  await applyRefreshedAccessToken(token);
  await touchLastActive();
  clearSessionExpiry();
  reloadVisibleScreens();
}
