import { canPostFinancialDocument, isOpsRole, isSupplierRole, type RoleNames } from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { limitsSupplierExpenseFinance } from '@/navigation/roles/staffTaskRights';

import type { OwnRecords } from './ownList';
import { OF_STAFF, ownRequests } from './staff';
import { OF_SUPPLIERS } from './supplier';

const seesRequests = (role: RoleNames) =>
  isOpsRole(role) || canPostFinancialDocument(role) || limitsSupplierExpenseFinance(role);

/** What somebody is told of himself, where the company's records aren't his to hear. */
export function ownRecords(role: RoleNames): OwnRecords {
  if (isSupplierRole(role)) return OF_SUPPLIERS;
  if (canViewCompanySalaries(role)) return {};
  return {
    ...OF_STAFF,
    ...(!seesRequests(role) && { payRequests: ownRequests }),
  };
}
