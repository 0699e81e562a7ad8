import type { AuthContextValue } from '../src/core/session/useAuth';

export const signedOut: AuthContextValue = {
  token: null,
  user: null,
  displayRole: '',
  currentRole: '',
  currentRoles: [],
  canViewFullTruckFleet: false,
  loading: false,
  submitting: false,
  login: async () => {},
  logout: async () => {},
  refreshProfile: async () => {},
};

/** The session of a user with one role. `id` is also the user's name. */
export function signedIn(role: string, id = role) {
  return {
    ...signedOut,
    token: `token of ${id}`,
    user: { id, name: id, email: '', phone_number: '', role_name: role, role, role_names: [role] },
    displayRole: role,
    currentRole: role.toLowerCase(),
    currentRoles: [role],
  } satisfies AuthContextValue;
}
