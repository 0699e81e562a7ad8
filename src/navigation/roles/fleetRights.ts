/*
 * Decides what a user may do with the fleet module. Role names are tested one by one, so a single
 * passing role is enough.
 */
import { isAccountantRoleName, isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';

import { hasRoleWord, isAdminRoleName, roleNameList } from './roleText';
import { hasMaintenanceOfficer } from './staffTaskRights';

function approves(role: string): boolean {
  return !isTruckOwnerRole(role) && (isAdminRoleName(role) || isAccountantRoleName(role));
}

/** A role with the word "management" loses this right, unless it also has the word "CEO". */
function manages(role: string): boolean {
  // Comes before the CEO test, so a truck owner's role never manages, whatever other words it has.
  if (isTruckOwnerRole(role)) return false;
  if (hasRoleWord(role, 'ceo')) return true;
  return !hasRoleWord(role, 'management') && (hasRoleWord(role, 'clerk') || approves(role));
}

export function canManageFleetModule(roles: RoleNames): boolean {
  // A maintenance officer can manage without any role passing `manages`, but gains no approval
  // from that.
  return hasMaintenanceOfficer(roles) || roleNameList(roles).some(manages);
}

export function canApproveFleetModule(roles: RoleNames): boolean {
  return roleNameList(roles).some(approves);
}

export function canPostFleetExpense(roles: RoleNames): boolean {
  return canApproveFleetModule(roles) || roleNameList(roles).some((role) => hasRoleWord(role, 'clerk'));
}

export function canOpenFleetModule(roles: RoleNames): boolean {
  // Truck owners and drivers can open the module without managing it.
  return (
    canManageFleetModule(roles) ||
    roleNameList(roles).some((role) => hasRoleWord(role, 'driver') || isTruckOwnerRole(role))
  );
}
