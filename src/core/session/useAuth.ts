import { createContext, useContext } from 'react';

import type { SessionUser } from './sessionUser';

export interface LoginOptions {
  /** Offers to save the credentials for quick sign-in after the user has signed in. */
  readonly suggestBiometricSave?: boolean;
}

export interface AuthContextValue {
  /**
   * Identifies the session. It stays the same when the token is renewed. Pass it to server calls; the HTTP client
   * replaces it with the newest token.
   */
  readonly token: string | null;
  readonly user: SessionUser | null;
  /** The role's name as the account has it. `currentRole` is the same name in lower case. */
  readonly displayRole: string;
  readonly currentRole: string;
  readonly currentRoles: readonly string[];
  readonly canViewFullTruckFleet: boolean;
  /** True until the app knows whether a user is signed in. */
  readonly loading: boolean;
  readonly submitting: boolean;
  /** Throws an error whose message can be shown to the user. */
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
