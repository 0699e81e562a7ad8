import { createStore } from 'zustand/vanilla';

import { sessionChanged } from './sessionEpoch';

interface SessionExpiry {
  /** The server refuses the session, and it can't be renewed: only its user can go on with it. */
  readonly isExpired: boolean;
  /** The user wants to sign in again. */
  readonly isAsking: boolean;
}

const NONE: SessionExpiry = { isExpired: false, isAsking: false };

export const sessionExpiry = createStore<SessionExpiry>(() => NONE);
sessionChanged.add(endExpiry);

/** The session goes on, or another one has begun. */
export function endExpiry(): void {
  if (sessionExpiry.getState().isExpired) sessionExpiry.setState(NONE);
}

export function askToSignInAgain(): void {
  sessionExpiry.setState({ isExpired: true, isAsking: true });
}
