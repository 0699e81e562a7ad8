import { isAccountantRoleName, isSupplierRole, isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';

import { hasRoleWord, normalizeRecordRole, roleNameList } from './roleText';
import { limitsInvoiceFinance } from './staffTaskRights';

export type RecordRoleKind = 'admin' | 'accountant' | 'clerk' | 'management' | 'other';

/** The more limited role decides: an administrator who is also a clerk counts as a clerk. */
export function recordRoleKind(roles: RoleNames): RecordRoleKind {
  const role = normalizeRecordRole(roles);
  if (isTruckOwnerRole(role)) return 'other';
  if (hasRoleWord(role, 'clerk')) return 'clerk';
  if (isAccountantRoleName(role) || hasRoleWord(role, 'accounting')) return 'accountant';
  if (hasRoleWord(role, 'management')) return 'management';
  return hasRoleWord(role, 'ceo', 'admin', 'administrator') ? 'admin' : 'other';
}

/** `fallback` is for roles other than administrators, accountants, clerks and management. */
function allows(roles: RoleNames, kinds: readonly RecordRoleKind[], fallback: boolean): boolean {
  if (limitsInvoiceFinance(roles)) return false;
  const kind = recordRoleKind(roles);
  return kind === 'other' ? fallback : kinds.includes(kind);
}

export function canCreateRecords(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin', 'accountant', 'clerk', 'management'], fallback);
}

export function canEditRecords(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin', 'accountant', 'management'], fallback);
}

/** Suppliers can never delete records, even if `fallback` is true. */
export function canDeleteRecords(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin'], fallback && !isSupplierRole(roles));
}

export function canDeleteExpenseOrInvoice(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin', 'accountant'], fallback && !isSupplierRole(roles));
}

/** Checks each role separately: an accountant who is also a clerk has this right. */
export function canManageBankAccountDetails(roles: RoleNames): boolean {
  return roleNameList(roles).some((role) => canEditRecords(role)) && !limitsInvoiceFinance(roles);
}

export function canManageAccess(roles: RoleNames): boolean {
  return recordRoleKind(roles) === 'admin';
}
