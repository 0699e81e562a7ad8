import { isAccountantRoleName, isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';

import { hasRoleWord, isAdminRoleName, workspaceRoleList } from './roleText';

const HR_MANAGER = 'hr manager';

/** Wider than `isSupplierRole`: employees who enter supplier expenses also count as outsiders here. */
function isOutsider(role: string): boolean {
  return isTruckOwnerRole(role) || role.includes('supplier') || role === 'customer' || role === 'client';
}

/** Staff who also have an outsider's role have no rights in HR, because only staff may see salaries. */
function anyRole(roles: RoleNames, passes: (role: string) => boolean): boolean {
  const names = workspaceRoleList(roles);
  const mixed = names.some(isOutsider) && !names.every(isOutsider);
  return !mixed && names.some(passes);
}

function seesSalaries(role: string): boolean {
  return !isTruckOwnerRole(role) && (role === HR_MANAGER || isAdminRoleName(role) || isAccountantRoleName(role));
}

function isClerk(role: string): boolean {
  return hasRoleWord(role, 'clerk');
}

function isDriver(role: string): boolean {
  return hasRoleWord(role, 'driver');
}

export function canViewCompanySalaries(roles: RoleNames): boolean {
  return anyRole(roles, seesSalaries);
}

export function canRecordApprovedSalary(roles: RoleNames): boolean {
  return anyRole(roles, (role) => seesSalaries(role) || isClerk(role));
}

export function canOpenHrModule(roles: RoleNames): boolean {
  return anyRole(
    roles,
    (role) => seesSalaries(role) || isClerk(role) || isDriver(role) || role === 'employee' || role === 'staff',
  );
}

export function canApproveMileage(roles: RoleNames): boolean {
  return canViewCompanySalaries(roles);
}

/** The HR manager approves mileage but must not pay it. */
export function canPostMileagePayment(roles: RoleNames): boolean {
  return anyRole(
    roles,
    (role) => role !== HR_MANAGER && !isTruckOwnerRole(role) && (isClerk(role) || seesSalaries(role)),
  );
}

export function canRedirectMileageSupplier(roles: RoleNames): boolean {
  return anyRole(roles, (role) => role !== HR_MANAGER && !isClerk(role) && seesSalaries(role));
}

export function canRequestMileage(roles: RoleNames): boolean {
  return workspaceRoleList(roles).some(isDriver);
}
