import { isTruckOwnerRole, type RoleName, type RoleNames } from '@/core/roles/roles';

function withBlanks(role: string): string {
  return role.toLowerCase().replace(/[\s_-]+/g, ' ');
}

function eachRole(roles: RoleNames): readonly RoleName[] {
  return typeof roles === 'string' ? [roles] : (roles ?? []);
}

/** Joins several roles. A single word is found in any of them, a whole role name only if it is the only role. */
function oneText(roles: RoleNames): string {
  return eachRole(roles).join(',');
}

export function normalizeRecordRole(roles: RoleNames): string {
  return withBlanks(oneText(roles)).trim();
}

/** The user's roles in lower case, without empty ones. */
export function roleNameList(roles: RoleNames): readonly string[] {
  return eachRole(roles).map(normalizeRecordRole).filter(Boolean);
}

/** For workspaces and rights in HR. A separator at the end becomes a blank, so "finance_" isn't the role "finance". */
export function normalizeWorkspaceRole(roles: RoleNames): string {
  return withBlanks(oneText(roles).trim());
}

export function workspaceRoleList(roles: RoleNames): readonly string[] {
  return eachRole(roles).map(normalizeWorkspaceRole).filter(Boolean);
}

export function hasRoleWord(role: string, ...words: readonly string[]): boolean {
  return new RegExp(`\\b(${words.join('|')})\\b`).test(role);
}

/** Stricter than `isAdminRole`: "Branch Administrator" doesn't count. */
export function isAdminRoleName(role: string): boolean {
  return !isTruckOwnerRole(role) && (role === 'administrator' || hasRoleWord(role, 'ceo', 'admin'));
}
