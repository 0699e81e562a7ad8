import { canViewFullTruckFleet, normalizeRoleName } from '@/core/roles/roles';

import type { SessionUser } from './sessionUser';
import { displayedRoleFromSession, userMatchesAccessToken } from './sessionUserRules';
import type { AuthContextValue } from './useAuth';

type SessionRoles = Pick<AuthContextValue, 'displayRole' | 'currentRole' | 'currentRoles' | 'canViewFullTruckFleet'>;

/**
 * The roles by which screens decide what to show. Only the profile contains all roles of a user. Until it is loaded,
 * the displayed role counts.
 */
export function resolveSessionRoles(user: SessionUser | null, token: string | null): SessionRoles {
  const displayRole = displayedRoleFromSession(user, token);
  const known = userMatchesAccessToken(user, token) ? (user?.role_names ?? []) : [];
  return {
    displayRole,
    currentRole: normalizeRoleName(displayRole),
    currentRoles: (known.length ? known : [displayRole]).filter((name) => name.trim()),
    canViewFullTruckFleet: canViewFullTruckFleet(known.length ? known : displayRole),
  };
}
