/*
 * Builds the assistant's view of a user from a record that may be null or only partly filled. The
 * display name is resolved first, because the first name can fall back on its first word. A single
 * role string then feeds the label, the normalized name and both flags.
 */
import {
  formatRoleLabelForProfile,
  isAdminRole,
  isOpsRole,
  normalizeRoleName,
  type RoleName,
} from '@/core/roles/roles';
import type { SessionUser } from '@/core/session/sessionUser';
import { collapseWhitespace } from '../language/phrases';

export interface AssistantUserContext {
  readonly userId?: string;
  readonly displayName: string;
  readonly firstName: string;
  readonly email?: string;
  readonly roleLabel: string;
  readonly roleNormalized: string;
  readonly isAdmin: boolean;
  readonly isOps: boolean;
}

type NamedUser = Partial<SessionUser> | null | undefined;

export function resolveUserDisplayName(user: NamedUser): string {
  const names = [user?.first_name, user?.middle_name, user?.last_name].map((name) => name?.trim() ?? '');
  // A mailbox "juma.ali" becomes "juma ali". Text without an @ leaves domain undefined, so it
  // isn't taken for a name.
  const [mailbox = '', domain] = (user?.email ?? '').trim().split('@');
  return (
    names.filter(Boolean).join(' ') ||
    user?.name?.trim() ||
    (domain === undefined ? '' : collapseWhitespace(mailbox.replace(/[._-]+/g, ' ')))
  );
}

/** The role in the user's profile takes precedence over the one that was chosen in the app. */
export function buildAssistantUserContext(user: NamedUser, currentRole: RoleName): AssistantUserContext {
  const displayName = resolveUserDisplayName(user) || 'Mteja';
  // || instead of ?? lets a role_name that is blank after trimming fall through to role, then to
  // currentRole.
  const role = user?.role_name?.trim() || user?.role?.trim() || currentRole;
  return {
    userId: user?.id?.trim() || undefined,
    displayName,
    firstName: user?.first_name?.trim() || (displayName.split(' ')[0] ?? displayName),
    email: user?.email?.trim() || undefined,
    roleLabel: formatRoleLabelForProfile(role) || 'User',
    roleNormalized: normalizeRoleName(role),
    isAdmin: isAdminRole(role),
    isOps: isOpsRole(role),
  };
}
