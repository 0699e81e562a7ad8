import { createStore } from 'zustand/vanilla';

import { sessionChangeListeners } from './sessionEpoch';

interface SessionExpiry {
  /** The server refuses the session's token, and the token can't be renewed. The user has to sign in again. */
  readonly isExpired: boolean;
}

export const sessionExpiry = createStore<SessionExpiry>(() => ({ isExpired: false }));
sessionChangeListeners.add(clearSessionExpiry);

/** Call this when the session works again or another one has begun. */
export function clearSessionExpiry(): void {
  if (sessionExpiry.getState().isExpired) sessionExpiry.setState({ isExpired: false });
}
