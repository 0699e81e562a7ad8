import { canManageUsers, canMutateByRole } from '@/core/roles/roles';
import {
  canDeleteExpenseOrInvoice,
  canDeleteRecords,
  canEditRecords,
  canManageBankAccountDetails,
} from '@/navigation/roles/recordRights';
import { limitsInvoiceFinance } from '@/navigation/roles/staffTaskRights';
import type { ListRights } from '@/resource-list/contract/openList';

import type { EndpointFlags } from './endpointFlags';

export function listRights(roles: readonly string[], flags: EndpointFlags): ListRights {
  // Who submits invoices may have other work too, such as tracking, but books no money.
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
