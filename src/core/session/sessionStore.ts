import { createStore, type StoreApi } from 'zustand/vanilla';

import type { SessionUser } from './sessionUser';

export interface SessionState {
  /** True until the start has decided whether somebody is signed in. */
  readonly loading: boolean;
  readonly submitting: boolean;
  /** Marks the session for the screens: the token that it began with on this device. */
  readonly token: string | null;
  /** The freshest token of the same session. While a sign-in works, it is there before the mark. */
  readonly accessToken: string | null;
  readonly user: SessionUser | null;
  /** When the server last gave the profile to a session in use, in milliseconds since 1970. */
  readonly profileReadAt: number;
}

export type SessionStore = StoreApi<SessionState>;

export const SIGNED_OUT = { token: null, accessToken: null, user: null, profileReadAt: 0 } as const;

export function createSessionStore(): SessionStore {
  return createStore<SessionState>(() => ({ ...SIGNED_OUT, loading: true, submitting: false }));
}
