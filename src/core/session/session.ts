import { createActionGuard } from '@/core/actions/actionGuard';

import { signOut } from './endSession';
import { refreshProfile } from './profileLoad';
import { createSessionStore, type SessionStore } from './sessionStore';
import { startSessionUpkeep } from './sessionUpkeep';
import { signIn } from './signIn';
import type { AuthContextValue } from './useAuth';

/** Knows who is signed in, as long as the app is running. Works without React. */
export interface Session extends Pick<AuthContextValue, 'login' | 'logout' | 'refreshProfile'> {
  readonly store: SessionStore;
  /** Restores the stored session and keeps it up to date. Returns a function that stops this. */
  start(): () => void;
}

export function createSession(): Session {
  const store = createSessionStore();
  const guard = createActionGuard((submitting) => store.setState({ submitting }));
  return {
    store,
    start: () => startSessionUpkeep(store),
    login: (identifier, password, options) => guard.run(() => signIn(store, identifier, password, options)),
    logout: () => signOut(store),
    async refreshProfile() {
      await refreshProfile(store);
    },
  };
}
