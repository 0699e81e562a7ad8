import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

/**
 * Roles are free text that an administrator typed, so nothing here keeps a table of them: the text
 * is normalised and asked questions.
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

/** The name without its hyphens and underscores: "Super-Admin" and "super_admin" are one role. */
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

/** For rights of the staff. In a list, one role as customer, supplier or truck owner takes them all away. */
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

/** Expects a name in lower case with single blanks. */
export function isAccountantRoleName(role: string): boolean {
  return role === 'finance' || role === 'accounting' || /\baccountant\b/.test(role);
}

/** Who keeps the books reads the reports of all owners. */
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

/** Who drives, and does nothing else here. */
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

/** For any user record of the server, whose role comes as a text, a list or an object. */
export function isTruckOwnerUserRecord(user: unknown): boolean {
  if (!isJsonRecord(user)) return false;
  const named = user.role_name ?? user.roleName ?? user.role;
  const role = Array.isArray(named) ? named.map(fieldText).join(',') : fieldText(named);
  return isTruckOwnerRole(role || (isJsonRecord(user.role) ? fieldText(user.role.role_name) : ''));
}

/** May the user create, edit and delete in the lists? A role without a name may: the server decides. */
export function canMutateByRole(roles: RoleNames): boolean {
  if (isOwnerHarboApp() || isCustomerPortalRole(roles)) return false;
  const names = normalizedNames(roles);
  return names.length === 0 || names.some((role) => !READ_ONLY_ROLE_NAMES.includes(role));
}

/** Names that are shown in one spelling, however the account writes them. */
const LABELLED_ROLES: readonly string[] = ['truck owner', 'admin', 'accountant', 'clerk'];

export function formatRoleLabelForProfile(role: RoleName): string {
  const token = roleToken(role);
  const text = LABELLED_ROLES.includes(token) ? token : (role ?? '').trim();
  return text.replace(/[\p{L}\p{N}_]+/gu, (word) => word.charAt(0).toUpperCase() + word.slice(1));
}
