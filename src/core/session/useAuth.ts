import { createContext, useContext } from 'react';

import type { SessionUser } from './sessionUser';

export interface LoginOptions {
  /** Offers, after the sign-in, to keep the credentials for quick sign-in. */
  readonly suggestBiometricSave?: boolean;
}

export interface AuthContextValue {
  /**
   * Marks the session: it changes only when the user or the session does, never when the server
   * renews the token. Pass it to server calls; the HTTP client sends the freshest token for it.
   */
  readonly token: string | null;
  readonly user: SessionUser | null;
  /** The role's name as the account carries it, and the same normalised. */
  readonly displayRole: string;
  readonly currentRole: string;
  readonly currentRoles: readonly string[];
  readonly canViewFullTruckFleet: boolean;
  /** True until the start has decided whether somebody is signed in. */
  readonly loading: boolean;
  readonly submitting: boolean;
  /** Fails with an error whose message is the sentence for the user. */
  login(identifier: string, password: string, options?: LoginOptions): Promise<void>;
  logout(): Promise<void>;
  refreshProfile(): Promise<void>;
}

export const AuthContext = createContext<AuthContextValue | null>(null);

export function useAuth(): AuthContextValue {
  const value = useContext(AuthContext);
  if (!value) throw new Error('useAuth must be used within AuthProvider');
  return value;
}
