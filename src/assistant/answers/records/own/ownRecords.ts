/*
 * Picks the table of personal answers for a role. The checks run in order and stop at the first
 * match, so an owner, customer or supplier never reaches the staff topics.
 */
import {
  canPostFinancialDocument,
  isCustomerPortalRole,
  isOnlyDriver,
  isOpsRole,
  isSupplierRole,
  isTruckOwnerRole,
  type RoleNames,
} from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { limitsSupplierExpenseFinance } from '@/navigation/roles/staffTaskRights';

import { OF_CUSTOMERS } from './customer';
import { OF_DRIVERS } from './driver';
import type { OwnRecords } from './ownList';
import { OF_STAFF, ownRequests } from './staff';
import { OF_SUPPLIERS } from './supplier';
import { OF_OWNERS } from './truckOwner';

const seesRequests = (role: RoleNames) =>
  isOpsRole(role) || canPostFinancialDocument(role) || limitsSupplierExpenseFinance(role);

/** Returns the topics on which users with this role are told only about their own records. */
export function ownRecords(role: RoleNames): OwnRecords {
  if (isTruckOwnerRole(role)) return OF_OWNERS;
  if (isCustomerPortalRole(role)) return OF_CUSTOMERS;
  if (isSupplierRole(role)) return OF_SUPPLIERS;
  // An empty table means that no topic is narrowed to the user.
  if (canViewCompanySalaries(role)) return {};
  // Drivers get their topics on top of the staff ones, and requests are added only for roles that
  // don't see those of others.
  return {
    ...OF_STAFF,
    ...(isOnlyDriver(role) && OF_DRIVERS),
    ...(!seesRequests(role) && { payRequests: ownRequests }),
  };
}
