import { waitUnlessAborted } from '@/core/actions/abortableWait';
import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { pickSessionAccessToken, readAccessTokenClaims, SESSION_REFRESH_WAIT_MS } from '@/core/session/accessToken';
import { getToken } from '@/core/session/secureTokenStore';
import { isSessionInactiveBeyondLimit, touchLastActive } from '@/core/session/sessionActivity';
import { applyRefreshedAccessToken, readSessionAccessToken } from '@/core/session/tokenBridge';

import type { ApiRequest } from './apiRequest';
import { authSessionWasReplaced, currentAuthSessionEpoch } from './sessionEpoch';

type Token = string | null;

/** Renews the session's token only once, even if several requests need it. */
export interface TokenRefresh {
  /** Returns the new token, or null if there is none. Never throws. */
  tryRefreshSessionOnce(token?: Token): Promise<Token>;
  /** Renews the token for a request, which waits only for a limited time. */
  waitForRefresh(request: ApiRequest, token: Token): Promise<Token>;
  isSessionRefreshInFlight(): boolean;
  /** True after a request has stopped waiting for the new token, until a renewal succeeds. */
  isSessionRefreshWaitTimedOut(): boolean;
  markRefreshWaitTimedOut(): void;
}

/** The token that is valid longest: the stored one, the session's or the request's. */
export async function readFreshestToken(requestToken: Token | undefined): Promise<Token> {
  const stored = await getToken().catch(() => null);
  const own = readSessionAccessToken();
  // Another user may have signed in since, in another tab of the browser.
  return pickSessionAccessToken(own, belongToDifferentUsers(own, stored) ? null : stored, requestToken);
}

export function belongToDifferentUsers(token: Token, other: Token): boolean {
  const { userId } = readAccessTokenClaims(token);
  const { userId: otherId } = readAccessTokenClaims(other);
  return userId !== undefined && otherId !== undefined && userId !== otherId;
}

export function createTokenRefresh(requestNewToken: (token: string) => Promise<Token>): TokenRefresh {
  let pending: { readonly epoch: number; readonly token: Promise<Token> } | null = null;
  let timedOutIn: number | null = null;

  const pendingToken = () => (pending && !authSessionWasReplaced(pending.epoch) ? pending.token : null);

  async function renew(epoch: number, token: Token | undefined): Promise<Token> {
    if (await isSessionInactiveBeyondLimit()) return null;
    const freshest = await readFreshestToken(token);
    if (!freshest || authSessionWasReplaced(epoch)) return null;
    const renewed = await requestNewToken(freshest);
    if (!renewed || authSessionWasReplaced(epoch)) return null;
    try {
      await applyRefreshedAccessToken(renewed);
      if (authSessionWasReplaced(epoch)) return null;
      await touchLastActive();
      timedOutIn = null;
    } catch {
      // If the new token couldn't be stored, the waiting requests can still use it.
    }
    return renewed;
  }

  async function renewOnce(epoch: number, token: Token | undefined): Promise<Token> {
    try {
      return await renew(epoch, token);
    } catch {
      return null;
    } finally {
      if (pending?.epoch === epoch) pending = null;
    }
  }

  function tryRefreshSessionOnce(token?: Token): Promise<Token> {
    const running = pendingToken();
    if (running) return running;
    const epoch = currentAuthSessionEpoch();
    const started = renewOnce(epoch, token);
    pending = { epoch, token: started };
    return started;
  }

  function markRefreshWaitTimedOut(): void {
    timedOutIn = currentAuthSessionEpoch();
  }

  return {
    tryRefreshSessionOnce,
    async waitForRefresh(request, token) {
      request.__qimAuthRefreshWaited = true;
      const refresh = waitWithBudget(tryRefreshSessionOnce(token), SESSION_REFRESH_WAIT_MS);
      const result = await waitUnlessAborted(refresh, request.signal);
      if (result?.timedOut) markRefreshWaitTimedOut();
      return result?.value ?? null;
    },
    isSessionRefreshInFlight: () => pendingToken() !== null,
    isSessionRefreshWaitTimedOut: () => timedOutIn === currentAuthSessionEpoch(),
    markRefreshWaitTimedOut,
  };
}
