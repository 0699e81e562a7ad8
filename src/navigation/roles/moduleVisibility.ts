import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import type { ModuleId } from '@/core/navigation/moduleIds';
import {
  canManageUsers,
  canPostFinancialDocument,
  canViewFullTruckFleet,
  canViewTruckOwnerReport,
  isCustomerPortalRole,
  isSupplierRole,
  isTruckOwnerRole,
  type RoleNames,
} from '@/core/roles/roles';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';

import { canOpenFleetModule } from './fleetRights';
import { canOpenHrModule } from './hrRights';
import { canApproveStaffExpense, hasSupplierExpenseEntry } from './staffTaskRights';
import { workspaceModuleAllow } from './workspaces';

/** Saved for the device, not for the user. */
export const MODULE_SHOW_ALL_STORAGE_KEY = 'qim_modules_show_all';
/** Prefixes of storage keys. The user and the environment are appended. */
export const MODULE_FAVORITES_STORAGE_KEY = 'qim_module_favorites';
export const MODULE_RECENT_STORAGE_KEY = 'qim_module_recent';

export const TRUCK_OWNER_ALLOWED_MODULE_IDS: readonly ModuleId[] = ['truck-owners'];
export const OWNER_HARBO_ALLOWED_MODULE_IDS = TRUCK_OWNER_ALLOWED_MODULE_IDS;

export const FLEET_ONLY_REPORT_MODULE_IDS: readonly ModuleId[] = [
  'reports-orders',
  'reports-stocks',
  'creditors',
  'debtors',
  'reports-financial-exceptions',
  'reports-truck-profit',
  'reports-trip-control',
  'reports-diesel-duplicates',
];

/** Reports in the report center that are hidden together with a module. */
export const REPORT_CENTER_REPORT_TO_MODULE_ID: ReadonlyMap<string, ModuleId> = new Map<string, ModuleId>([
  ['rpt-expense-type-export', 'reports-expense-type-export'],
  ['rpt-orders', 'reports-orders'],
  ['rpt-order-detail', 'reports-orders'],
  ['rpt-stocks', 'reports-stocks'],
  ['rpt-creditors', 'creditors'],
  ['rpt-debtors', 'debtors'],
  ['rpt-truck-owners', 'truck-owners'],
]);

type RoleTest = (roles: RoleNames) => boolean;

/** Rights that these modules require even if the user has chosen to show all modules. */
const RIGHTS: ReadonlyMap<ModuleId, RoleTest> = new Map<ModuleId, RoleTest>([
  ['document-review', canPostFinancialDocument],
  ['hr', canOpenHrModule],
  ['fleet-maintenance', canOpenFleetModule],
]);

const RIGHTS_UNLESS_SHOWN: ReadonlyMap<ModuleId, RoleTest> = new Map<ModuleId, RoleTest>([
  ['truck-owners', canViewTruckOwnerReport],
  ['users', canManageUsers],
]);

function hasRight(moduleId: ModuleId, roles: RoleNames, showAll: boolean): boolean {
  const right = RIGHTS.get(moduleId) ?? (showAll ? undefined : RIGHTS_UNLESS_SHOWN.get(moduleId));
  return right?.(roles) ?? true;
}

/** Modules that these roles don't see by default, besides those that require a right. */
function hiddenModuleIdsForRole(roles: RoleNames): ReadonlySet<ModuleId> {
  if (canViewFullTruckFleet(roles)) return new Set();
  const hidden = new Set(FLEET_ONLY_REPORT_MODULE_IDS);
  if (isSupplierRole(roles)) hidden.add('roles').add('stats');
  return hidden;
}

/** The modules that the menu shows for these roles, in the given order. */
export function filterModulesForRole(
  modules: readonly ModuleEntry[],
  roles: RoleNames,
  { showAll }: { readonly showAll: boolean },
): readonly ModuleEntry[] {
  if (isTruckOwnerRole(roles)) return modules.filter(({ id }) => TRUCK_OWNER_ALLOWED_MODULE_IDS.includes(id));
  const seesStaffExpenses = hasSupplierExpenseEntry(roles) || canApproveStaffExpense(roles);
  const permitted = modules.filter(({ id }) =>
    id === 'staff-expenses' ? seesStaffExpenses : hasRight(id, roles, showAll),
  );
  if (showAll) return permitted;

  if (isCustomerPortalRole(roles)) return [];
  const hidden = hiddenModuleIdsForRole(roles);
  const allowed = workspaceModuleAllow(roles);
  const ownerEdition = isOwnerHarboApp();
  return permitted.filter(
    ({ id }) =>
      !hidden.has(id) && (allowed?.has(id) ?? true) && (!ownerEdition || OWNER_HARBO_ALLOWED_MODULE_IDS.includes(id)),
  );
}

/**
 * For a module opened by its id. Allows more than the menu does, because links may lead to modules that the menu leaves
 * out.
 */
export function isModuleHiddenForRole(moduleId: ModuleId, roles: RoleNames, showAll: boolean): boolean {
  if (isTruckOwnerRole(roles)) return !TRUCK_OWNER_ALLOWED_MODULE_IDS.includes(moduleId);
  if (!hasRight(moduleId, roles, showAll)) return true;
  if (showAll) return false;
  if (isOwnerHarboApp()) return !OWNER_HARBO_ALLOWED_MODULE_IDS.includes(moduleId);
  return hiddenModuleIdsForRole(roles).has(moduleId);
}

export function isReportCenterReportVisible(reportId: string, roles: RoleNames, showAll: boolean): boolean {
  if (isTruckOwnerRole(roles)) return reportId === 'rpt-truck-owners';
  if (isOwnerHarboApp() && !showAll) return false;
  const moduleId = REPORT_CENTER_REPORT_TO_MODULE_ID.get(reportId);
  return moduleId === undefined || !isModuleHiddenForRole(moduleId, roles, showAll);
}

/** The module for looking up a creditor who is a truck owner. */
export function resolveCreditorTruckOwnerLookupModuleId(roles: RoleNames, showAll: boolean): ModuleId {
  if (isOwnerHarboApp() && !showAll) return 'my-invoices';
  return isModuleHiddenForRole('truck-owners', roles, showAll) ? 'invoices' : 'truck-owners';
}
