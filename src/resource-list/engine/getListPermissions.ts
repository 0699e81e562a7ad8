import { canManageUsers, canMutateByRole } from '@/core/roles/roles';
import {
  canDeleteExpenseOrInvoice,
  canDeleteRecords,
  canEditRecords,
  canManageBankAccountDetails,
} from '@/navigation/roles/recordRights';
import { limitsInvoiceFinance } from '@/navigation/roles/staffTaskRights';
import type { ListPermissions } from '@/resource-list/contract/openList';

import type { EndpointFlags } from './endpointFlags';

export function getListPermissions(roles: readonly string[], flags: EndpointFlags): ListPermissions {
  // Someone who just submits invoices may still change other lists, such as tracking, but no money records.
  const canMutate = canMutateByRole(roles) && !(flags.isMoneyListEndpoint && limitsInvoiceFinance(roles));
  const mayDelete = holdsExpensesOrInvoices(flags.cleanPath) ? canDeleteExpenseOrInvoice : canDeleteRecords;
  return {
    canMutate,
    canEdit: canEditRecords(roles, canMutate),
    canDelete: mayDelete(roles, canMutate),
    canManageBankDetails: canManageBankAccountDetails(roles),
    canManageUsers: canManageUsers(roles),
  };
}

function holdsExpensesOrInvoices(path: string): boolean {
  if (path === '/expenses' || path === '/invoices') return true;
  if (path.startsWith('/expenses/')) return !path.includes('personal');
  return path.startsWith('/invoices/') && !path.includes('reports');
}
