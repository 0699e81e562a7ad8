import { isAccountantRoleName, isSupplierRole, isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';

import { hasRoleWord, normalizeRecordRole, roleNameList } from './roleText';
import { limitsInvoiceFinance } from './staffTaskRights';

export type RecordRoleKind = 'admin' | 'accountant' | 'clerk' | 'management' | 'other';

/** The narrower kind wins: a clerk who is an administrator too counts as a clerk. */
export function recordRoleKind(roles: RoleNames): RecordRoleKind {
  const role = normalizeRecordRole(roles);
  if (isTruckOwnerRole(role)) return 'other';
  if (hasRoleWord(role, 'clerk')) return 'clerk';
  if (isAccountantRoleName(role) || hasRoleWord(role, 'accounting')) return 'accountant';
  if (hasRoleWord(role, 'management')) return 'management';
  return hasRoleWord(role, 'ceo', 'admin', 'administrator') ? 'admin' : 'other';
}

/** The fallback decides for roles that the office's four kinds don't cover. */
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

/** A supplier enters records, and deletes none. */
export function canDeleteRecords(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin'], fallback && !isSupplierRole(roles));
}

export function canDeleteExpenseOrInvoice(roles: RoleNames, fallback = false): boolean {
  return allows(roles, ['admin', 'accountant'], fallback && !isSupplierRole(roles));
}

/** Asks each role by itself: a clerk who is an accountant too may. */
export function canManageBankAccountDetails(roles: RoleNames): boolean {
  return roleNameList(roles).some((role) => canEditRecords(role)) && !limitsInvoiceFinance(roles);
}

export function canManageAccess(roles: RoleNames): boolean {
  return recordRoleKind(roles) === 'admin';
}
