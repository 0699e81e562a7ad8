import { parseApiError } from '@/core/http/errorSentences';
import { endExpiry } from '@/core/http/sessionExpiry';
import { nameTwoUsers } from '@/core/http/tokenRefresh';
import { readAllOnView } from '@/core/server-calls/followReads';

import { loginRequest } from './accountCalls';
import { extractLoginPayload } from './loginPayload';
import { touchLastActive } from './sessionActivity';
import { applyRefreshedAccessToken, readSessionAccessToken } from './tokenBridge';

/** The session of the same user goes on, and all that is open and typed stays. Fails with the sentence for the user. */
export async function signInAgain(identifier: string, password: string): Promise<void> {
  const reply = await loginRequest(identifier, password).catch((error: unknown) => {
    throw new Error(parseApiError(error, 'Unable to login right now.'));
  });
  const { token } = extractLoginPayload(reply);
  if (!token) throw new Error('Unable to login right now.');
  if (nameTwoUsers(token, readSessionAccessToken())) throw new Error('This is the password of another account.');
  await applyRefreshedAccessToken(token);
  await touchLastActive();
  endExpiry();
  readAllOnView();
}
