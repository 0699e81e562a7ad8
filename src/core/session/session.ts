import { createActionGuard } from '@/core/actions/actionGuard';

import { signOut } from './endSession';
import { refreshProfile } from './profileLoad';
import { createSessionStore, type SessionStore } from './sessionStore';
import { startUpkeep } from './sessionUpkeep';
import { signIn } from './signIn';
import type { AuthContextValue } from './useAuth';

/** Who is signed in, from the start of the app to its end. Works outside React. */
export interface Session extends Pick<AuthContextValue, 'login' | 'logout' | 'refreshProfile'> {
  readonly store: SessionStore;
  /** Restores the session that the device keeps and looks after it; returns the function that stops looking. */
  start(): () => void;
}

export function createSession(): Session {
  const store = createSessionStore();
  const guard = createActionGuard((submitting) => store.setState({ submitting }));
  return {
    store,
    start: () => startUpkeep(store),
    login: (identifier, password, options) => guard.run(() => signIn(store, identifier, password, options)),
    logout: () => signOut(store),
    async refreshProfile() {
      await refreshProfile(store);
    },
  };
}
