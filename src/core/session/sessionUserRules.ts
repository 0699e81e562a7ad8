import { readAccessTokenClaims } from './accessToken';
import type { SessionUser } from './sessionUser';

type MaybeUser = SessionUser | null;

/** The key under which a device stores the data of one user. Empty for a user without id and e-mail. */
export function sessionUserKey(user: Pick<SessionUser, 'id' | 'email'> | null): string {
  return user?.id.trim() || user?.email.trim() || '';
}

export function sessionUserRole(user: Pick<SessionUser, 'role_name' | 'role'>): string {
  return user.role_name.trim() || user.role.trim();
}

export function userMatchesAccessToken(user: Pick<SessionUser, 'id'> | null, token: string | null): boolean {
  const id = user?.id.trim();
  return Boolean(id) && id === readAccessTokenClaims(token).userId;
}

/** The role that the app shows and uses. It comes from the token if the user doesn't belong to it. */
export function displayedRoleFromSession(user: MaybeUser, token: string | null): string {
  const ownRole = user && userMatchesAccessToken(user, token) ? sessionUserRole(user) : '';
  return ownRole || (readAccessTokenClaims(token).roleName ?? '');
}

/** Adds a newly loaded profile to the known user, if both have the same id. */
export function mergeAuthenticatedUser(previous: MaybeUser, next: SessionUser): SessionUser {
  const previousId = previous?.id.trim();
  const nextId = next.id.trim();
  if (previousId && nextId && previousId !== nextId) return { ...next };
  const role = sessionUserRole(next);
  return {
    ...previous,
    ...next,
    id: nextId || previousId || '',
    role_id: next.role_id || undefined,
    role_name: role,
    role,
    role_names: next.role_names.length ? next.role_names : roleList(role),
  };
}

/** What a token says about its user, for the time before the profile is loaded. */
export function stubUserFromAccessToken(token: string | null): SessionUser | null {
  const { userId, roleName = '' } = readAccessTokenClaims(token);
  if (!userId) return null;
  return {
    id: userId,
    name: '',
    email: '',
    phone_number: '',
    role_name: roleName,
    role: roleName,
    role_names: roleList(roleName),
  };
}

function roleList(role: string): readonly string[] {
  return role ? [role] : [];
}
