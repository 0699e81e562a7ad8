import type { AuthContextValue } from '../src/core/session/useAuth';

/** The session of a user with one role; an empty one gives a user without any. */
export function signedIn(role: string): AuthContextValue {
  const roles = role ? [role] : [];
  return {
    token: `token of ${role}`,
    user: { id: role, name: 'Asha', email: '', phone_number: '', role_name: role, role, role_names: roles },
    displayRole: role,
    currentRole: role.toLowerCase(),
    currentRoles: roles,
    canViewFullTruckFleet: false,
    loading: false,
    submitting: false,
    login: async () => {},
    logout: async () => {},
    refreshProfile: async () => {},
  };
}
