import { isTruckOwnerRole, type RoleName, type RoleNames } from '@/core/roles/roles';

function withBlanks(role: string): string {
  return role.toLowerCase().replace(/[\s_-]+/g, ' ');
}

function eachRole(roles: RoleNames): readonly RoleName[] {
  return typeof roles === 'string' ? [roles] : (roles ?? []);
}

/** A list reads as one text: a word is found in any of its roles, a whole name only when it stands alone. */
function oneText(roles: RoleNames): string {
  return eachRole(roles).join(',');
}

export function normalizeRecordRole(roles: RoleNames): string {
  return withBlanks(oneText(roles)).trim();
}

/** The roles of a user, one by one, without the blank ones. */
export function roleNameList(roles: RoleNames): readonly string[] {
  return eachRole(roles).map(normalizeRecordRole).filter(Boolean);
}

/** For seats and HR rights. A separator at an end stays as a blank, so "finance_" is not the role "finance". */
export function seatRoleText(roles: RoleNames): string {
  return withBlanks(oneText(roles).trim());
}

export function seatRoleList(roles: RoleNames): readonly string[] {
  return eachRole(roles).map(seatRoleText).filter(Boolean);
}

export function hasRoleWord(role: string, ...words: readonly string[]): boolean {
  return new RegExp(`\\b(${words.join('|')})\\b`).test(role);
}

/** Narrower than the general admin test: "Branch Administrator" is none. */
export function isAdminRoleName(role: string): boolean {
  return !isTruckOwnerRole(role) && (role === 'administrator' || hasRoleWord(role, 'ceo', 'admin'));
}
