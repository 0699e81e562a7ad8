import { createStore, type StoreApi } from 'zustand/vanilla';

import type { SessionUser } from './sessionUser';

export interface SessionState {
  /** True until the app knows whether a user is signed in. */
  readonly loading: boolean;
  readonly submitting: boolean;
  /** Identifies the session for the screens. It stays the same when the token is renewed. */
  readonly token: string | null;
  /** The newest token of the session. During a sign-in, it is set before `token`. */
  readonly accessToken: string | null;
  readonly user: SessionUser | null;
  /** When the profile was last reloaded, in milliseconds since 1970. */
  readonly profileReadAt: number;
}

export type SessionStore = StoreApi<SessionState>;

export const SIGNED_OUT = { token: null, accessToken: null, user: null, profileReadAt: 0 } as const;

export function createSessionStore(): SessionStore {
  return createStore<SessionState>(() => ({ ...SIGNED_OUT, loading: true, submitting: false }));
}
