import type { ModuleId } from '@/core/navigation/moduleIds';
import { isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';
import { canCreateRecords, recordRoleKind } from '@/navigation/roles/recordRights';
import { hasSupplierExpenseEntry } from '@/navigation/roles/staffTaskRights';
import type { IconName } from '@/ui/icons/Icon';

/** Starts a new expense of one kind. */
export interface ExpenseQuickAction {
  readonly id: 'supplier' | 'indirect' | 'personal';
  readonly label: string;
  readonly shortLabel: string;
  readonly explanation: string;
  /** The module that posts this kind of expense. */
  readonly moduleId: ModuleId;
  readonly workflow: string;
  readonly kind: string;
  readonly icon: IconName;
}

const SUPPLIER: ExpenseQuickAction = {
  id: 'supplier',
  label: 'Supplier expense',
  shortLabel: 'Supplier',
  explanation: 'Truck, trip and route. Then choose Post unpaid or Request payment.',
  moduleId: 'expenses',
  workflow: 'supplier',
  kind: 'Direct',
  icon: 'cube-outline',
};
const STAFF_ENTRY: ExpenseQuickAction = {
  ...SUPPLIER,
  moduleId: 'staff-expenses',
  explanation: 'Use your assigned supplier. If none is assigned, ask Admin before opening the form.',
};
const INDIRECT: ExpenseQuickAction = {
  id: 'indirect',
  label: 'Indirect expense',
  shortLabel: 'Indirect',
  explanation: 'Period cost on a truck or group. No trip route.',
  moduleId: 'monthly-expenses',
  workflow: 'indirect',
  kind: 'Indirect',
  icon: 'calendar-outline',
};
const PERSONAL: ExpenseQuickAction = {
  id: 'personal',
  label: 'Personal expense',
  shortLabel: 'Personal',
  explanation: 'Owner personal account. Not a truck route.',
  moduleId: 'personal-expenses',
  workflow: 'personal',
  kind: 'Personal',
  icon: 'person-outline',
};

/** Truck owners can only post personal expenses, whatever other roles they have. */
export function expenseQuickActionsForRole(roles: RoleNames): readonly ExpenseQuickAction[] {
  const kind = recordRoleKind(roles);
  if (isTruckOwnerRole(roles)) return [PERSONAL];
  if (hasSupplierExpenseEntry(roles) && kind === 'other') return [STAFF_ENTRY];
  if (kind === 'other' && !canCreateRecords(roles, true)) return [];
  return kind === 'admin' ? [SUPPLIER, INDIRECT, PERSONAL] : [SUPPLIER, INDIRECT];
}
