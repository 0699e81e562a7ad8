import { type PropsWithChildren, useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand/react';

import { createSession } from './session';
import { resolveSessionRoles } from './sessionRoles';
import { AuthContext, type AuthContextValue } from './useAuth';

export function AuthProvider({ children }: PropsWithChildren) {
  const [session] = useState(createSession);
  useEffect(() => session.start(), [session]);
  const { loading, submitting, token, user } = useStore(session.store);

  // Every screen redraws when this object changes, so it must stay the same when only the token is renewed.
  const value = useMemo<AuthContextValue>(
    () => ({
      token,
      user,
      ...resolveSessionRoles(user, token),
      loading,
      submitting,
      login: session.login,
      logout: session.logout,
      refreshProfile: session.refreshProfile,
    }),
    [session, token, user, loading, submitting],
  );
  return <AuthContext value={value}>{children}</AuthContext>;
}
