import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

/**
 * Administrators type the names of roles themselves, so there is no fixed list of them. The functions below look for
 * certain words in the names.
 */
export type RoleName = string | null | undefined;
/** One role, or all roles of a user. */
export type RoleNames = RoleName | readonly RoleName[];

export const OPS_ROLE_NAMES: readonly string[] = [
  'admin',
  'super admin',
  'super-admin',
  'administrator',
  'accountant',
  'finance',
  'clerk',
];
export const FULL_TRUCK_FLEET_ROLE_NAMES: readonly string[] = [...OPS_ROLE_NAMES, 'ceo', 'management'];
export const READ_ONLY_ROLE_NAMES: readonly string[] = ['viewer', 'read-only', 'readonly', 'guest'];
export const CRM_POSTER_ALLOWED_ROLE_NAMES: readonly string[] = [...OPS_ROLE_NAMES, 'supplier', 'truck owner'];

export function normalizeRoleName(role: RoleName): string {
  return (role ?? '').trim().toLowerCase().replace(/\s+/g, ' ');
}

/** The name without hyphens and underscores, so that "Super-Admin" and "super_admin" are the same role. */
function roleToken(role: RoleName): string {
  return normalizeRoleName((role ?? '').replace(/[-_]+/g, ' '));
}

type RoleTest = (role: string) => boolean;

function isList(roles: RoleNames): roles is readonly RoleName[] {
  return Array.isArray(roles);
}

function normalizedNames(roles: RoleNames): readonly string[] {
  return isList(roles) ? roles.map(normalizeRoleName).filter(Boolean) : [normalizeRoleName(roles)];
}

function anyRole(roles: RoleNames, passes: RoleTest): boolean {
  return normalizedNames(roles).some(passes);
}

/**
 * For rights of the staff. In a list of roles, a single role as customer, supplier or truck owner removes all these
 * rights.
 */
function anyStaffRole(roles: RoleNames, passes: RoleTest): boolean {
  const outsider = isTruckOwnerRole(roles) || isCustomerPortalRole(roles) || isSupplierRole(roles);
  return !(isList(roles) && outsider) && anyRole(roles, passes);
}

export function isAdminRole(roles: RoleNames): boolean {
  return anyStaffRole(roles, (role) => /\b(ceo|admin|administrator|superadmin)\b/.test(roleToken(role)));
}

export function isOpsRole(roles: RoleNames): boolean {
  return anyStaffRole(roles, (role) => OPS_ROLE_NAMES.includes(role) || /\baccountant\b/.test(role));
}

export function canPostFinancialDocument(roles: RoleNames): boolean {
  return anyStaffRole(roles, (role) =>
    /\b(admin|administrator)\b|super admin|ceo|management|accountant|accounting|finance/.test(roleToken(role)),
  );
}

export function canViewFullTruckFleet(roles: RoleNames): boolean {
  return anyStaffRole(roles, (role) => {
    const token = roleToken(role);
    return (
      FULL_TRUCK_FLEET_ROLE_NAMES.some((name) => roleToken(name) === token) ||
      /\b(accountant|finance|clerk|ceo|management|admin)\b/.test(token)
    );
  });
}

export function isCustomerPortalRole(roles: RoleNames): boolean {
  return anyRole(
    roles,
    (role) =>
      role === 'customer' ||
      role === 'client' ||
      (/\bcustomer\b/.test(role) && !/\b(service|support|care|success)\b/.test(role)),
  );
}

export function isSupplierRole(roles: RoleNames): boolean {
  return anyRole(roles, (role) => role.includes('supplier') && role !== 'supplier expense entry');
}

export function isTruckOwnerRole(roles: RoleNames): boolean {
  return anyRole(roles, (role) => /truck ?owner/.test(roleToken(role)));
}

export function hasFullAppModuleAccess(roles: RoleNames): boolean {
  return isOpsRole(roles);
}

export function canManageUsers(roles: RoleNames): boolean {
  return isAdminRole(roles);
}

export function canViewStaffActivityReport(roles: RoleNames): boolean {
  return isAdminRole(roles);
}

/** `role` has to be in lower case, with single spaces. */
export function isAccountantRoleName(role: string): boolean {
  return role === 'finance' || role === 'accounting' || /\baccountant\b/.test(role);
}

/** Administrators and accountants can read the reports of all truck owners. */
export function canViewAllTruckOwnerReports(roles: RoleNames): boolean {
  return isAdminRole(roles) || anyStaffRole(roles, (role) => isAccountantRoleName(roleToken(role)));
}

export function canViewTruckOwnerReport(roles: RoleNames): boolean {
  return canViewAllTruckOwnerReports(roles) || isTruckOwnerRole(roles);
}

export function isSupplierOrTruckOwnerRole(roles: RoleNames): boolean {
  return isSupplierRole(roles) || isTruckOwnerRole(roles);
}

export function isDriverRole(role: RoleName): boolean {
  return normalizeRoleName(role).includes('driver');
}

/** True for users who have no other role than driver. */
export function isOnlyDriver(roles: RoleNames): boolean {
  const names = normalizedNames(roles);
  return names.length > 0 && names.every(isDriverRole);
}

export function isCrmPosterAllowedRole(role: RoleName): boolean {
  return CRM_POSTER_ALLOWED_ROLE_NAMES.includes(normalizeRoleName(role)) || isTruckOwnerRole(role);
}

export function canManageTrackingProviderSettings(role: RoleName): boolean {
  return roleToken(role).includes('ceo') || isAdminRole(role);
}

/** For user records from the server, in which the role may be a text, a list or an object. */
export function isTruckOwnerUserRecord(user: unknown): boolean {
  if (!isJsonRecord(user)) return false;
  const named = user.role_name ?? user.roleName ?? user.role;
  const role = Array.isArray(named) ? named.map(fieldText).join(',') : fieldText(named);
  return isTruckOwnerRole(role || (isJsonRecord(user.role) ? fieldText(user.role.role_name) : ''));
}

/** True if the user may change lists. Also true for a role without a name, because the server decides. */
export function canMutateByRole(roles: RoleNames): boolean {
  if (isOwnerHarboApp() || isCustomerPortalRole(roles)) return false;
  const names = normalizedNames(roles);
  return names.length === 0 || names.some((role) => !READ_ONLY_ROLE_NAMES.includes(role));
}

/** These roles are always shown in the same spelling, however the account writes them. */
const LABELLED_ROLES: readonly string[] = ['truck owner', 'admin', 'accountant', 'clerk'];

export function formatRoleLabelForProfile(role: RoleName): string {
  const token = roleToken(role);
  const text = LABELLED_ROLES.includes(token) ? token : (role ?? '').trim();
  return text.replace(/[\p{L}\p{N}_]+/gu, (word) => word.charAt(0).toUpperCase() + word.slice(1));
}
