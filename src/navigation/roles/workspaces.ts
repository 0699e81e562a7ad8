/*
 * Turns a user's roles into a workspace and looks up its tabs and modules in `SEATS`. There are
 * two ways through: `appWorkspace` and the two functions ending in `One` join the roles to one
 * text and find a single workspace, while `workspaceTabNames` and `workspaceModuleAllow` find one
 * for each deciding role and unite the results. Both ways end in `workspaceOf`, where the order of
 * the checks settles what a role counts as.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import {
  isAccountantRoleName,
  isCustomerPortalRole,
  isSupplierRole,
  isTruckOwnerRole,
  type RoleNames,
} from '@/core/roles/roles';

import { hasRoleWord, isAdminRoleName, normalizeWorkspaceRole, workspaceRoleList } from './roleText';
import {
  BALANCE_TRANSFER_APPROVAL_ROLE,
  EXPENSE_APPROVAL_ROLE,
  INVOICE_SUBMISSION_ROLE,
  MAINTENANCE_OFFICER_ROLE,
  PAYMENT_APPROVAL_ROLE,
  SUPPLIER_EXPENSE_ENTRY_ROLE,
} from './staffTaskRights';

/** Follows from the user's roles, and decides which tabs and modules they have. */
export type AppWorkspace =
  | 'closed'
  | 'truck_owner'
  | 'customer'
  | 'invoice_submission'
  | 'supplier_expense'
  | 'expense_approval'
  | 'payment_approval'
  | 'balance_transfer_approval'
  | 'maintenance_officer'
  | 'supplier'
  | 'tracking'
  | 'management'
  | 'finance'
  | 'clerk'
  | 'driver'
  | 'hr_manager'
  | 'employee';

/**
 * A new tab must also go into `STAFF_TABS` if users with several roles should see it, because
 * merged tabs are filtered through that list.
 */
export type MainTabName =
  | 'Command'
  | 'OwnerTrucks'
  | 'OwnerTasks'
  | 'OwnerDocuments'
  | 'Dashboard'
  | 'Assistant'
  | 'Modules'
  | 'Trips'
  | 'Trucks'
  | 'Tracking'
  | 'Profile';

/**
 * An empty set of modules isn't the same as null: it allows none, as for `closed`.
 */
interface Seat {
  readonly tabs: readonly MainTabName[];
  /** The modules that the menu can show. Null allows all. */
  readonly modules: ReadonlySet<ModuleId> | null;
}

const STAFF_TABS: readonly MainTabName[] = [
  'Dashboard',
  'Assistant',
  'Modules',
  'Trips',
  'Trucks',
  'Tracking',
  'Profile',
];
const OFFICE_TABS: readonly MainTabName[] = ['Dashboard', 'Modules', 'Profile'];
/** Accountants and clerks also have the chat assistant. */
const BOOKS_TABS: readonly MainTabName[] = ['Dashboard', 'Assistant', 'Modules', 'Profile'];
const TASK_TABS: readonly MainTabName[] = ['Modules', 'Profile'];

const CLERK_MODULES = new Set<ModuleId>([
  'invoices',
  'expenses',
  'payments',
  'monthly-expenses',
  'monthly-payments',
  'supplier-topups',
  'cash-deposits',
  'cash-withdraws',
  'document-review',
  'planner',
  'document-inbox',
  'stock-orders',
  'order-payments',
  'hr',
  'selcom-disbursement',
  'fleet-maintenance',
  'requests-approvals',
]);

/** Accountants have all modules that clerks have. */
const FINANCE_MODULES = new Set<ModuleId>([
  ...CLERK_MODULES,
  'truck-owners',
  'reports-center',
  'reports-invoices',
  'reports-expenses',
  'reports-expense-type-export',
  'reports-operating-expenses',
  'reports-financial-exceptions',
  'reports-truck-profit',
  'reports-trip-control',
  'reports-diesel-duplicates',
  'reports-personal-expenses',
  'personal-expenses',
  'personal-revenues',
  'creditors',
  'debtors',
  'suppliers',
  'customers',
  'staff-expenses',
  'banks',
  'bank-transfers',
  'cash-transfers',
  'supplier-balances',
  'transactions',
  'expense-search-by-truck',
  'expense-types',
  'payment-types',
  'payment-plans',
]);

const TRACKING_MODULES = new Set<ModuleId>([
  'trips',
  'trucks',
  'trailers',
  'routes',
  'routes-open',
  'routes-closed',
  'positions',
  'gps-ops',
  'tracking-summaries',
  'reports-tracking',
  'metadata-trucks',
  'truck-documents',
  'trailer-documents',
]);

/**
 * One object for four workspaces, so a change here reaches all of them.
 */
const STAFF_REQUESTS: Seat = { tabs: TASK_TABS, modules: new Set(['staff-expenses', 'requests-approvals']) };
const OWN_HR = new Set<ModuleId>(['hr', 'requests-approvals']);

/**
 * The `Record` type makes the compiler ask for an entry when a workspace is added.
 */
const SEATS: Readonly<Record<AppWorkspace, Seat>> = {
  closed: { tabs: ['Profile'], modules: new Set() },
  truck_owner: {
    tabs: ['Command', 'OwnerTrucks', 'OwnerTasks', 'OwnerDocuments', 'Modules', 'Profile'],
    modules: null,
  },
  customer: { tabs: ['Tracking', 'Profile'], modules: null },
  invoice_submission: { tabs: TASK_TABS, modules: new Set(['invoices']) },
  supplier_expense: STAFF_REQUESTS,
  expense_approval: STAFF_REQUESTS,
  payment_approval: STAFF_REQUESTS,
  balance_transfer_approval: STAFF_REQUESTS,
  maintenance_officer: { tabs: TASK_TABS, modules: new Set(['fleet-maintenance']) },
  supplier: { tabs: STAFF_TABS, modules: null },
  tracking: { tabs: ['Trips', 'Trucks', 'Tracking', 'Assistant', 'Profile'], modules: TRACKING_MODULES },
  management: { tabs: STAFF_TABS, modules: null },
  finance: { tabs: BOOKS_TABS, modules: FINANCE_MODULES },
  clerk: { tabs: BOOKS_TABS, modules: CLERK_MODULES },
  driver: {
    tabs: ['Dashboard', 'Trips', 'Modules', 'Profile'],
    modules: new Set(['hr', 'fleet-maintenance', 'requests-approvals']),
  },
  hr_manager: { tabs: OFFICE_TABS, modules: OWN_HR },
  employee: { tabs: TASK_TABS, modules: OWN_HR },
};

/**
 * Keys are compared with the whole normalized text, so they need lower case and single blanks.
 * 'HR-Manager' finds 'hr manager', but 'tracking,clerk' finds nothing here and goes on to the
 * other checks in `workspaceOf`.
 */
const WORKSPACE_BY_NAME: ReadonlyMap<string, AppWorkspace> = new Map<string, AppWorkspace>([
  [INVOICE_SUBMISSION_ROLE, 'invoice_submission'],
  [SUPPLIER_EXPENSE_ENTRY_ROLE, 'supplier_expense'],
  [EXPENSE_APPROVAL_ROLE, 'expense_approval'],
  [PAYMENT_APPROVAL_ROLE, 'payment_approval'],
  [BALANCE_TRANSFER_APPROVAL_ROLE, 'balance_transfer_approval'],
  [MAINTENANCE_OFFICER_ROLE, 'maintenance_officer'],
  ['tracking', 'tracking'],
  ['tracking person', 'tracking'],
  ['route tracking', 'tracking'],
  ['hr manager', 'hr_manager'],
  ['employee', 'employee'],
  ['staff', 'employee'],
]);

/**
 * Joins several roles, and the first match in `workspaceOf` decides: a clerk who is also an administrator gets the
 * management workspace.
 */
export function appWorkspace(roles: RoleNames): AppWorkspace {
  return workspaceOf(normalizeWorkspaceRole(roles));
}

/**
 * Expects a normalized role, or several joined with commas. The first match wins, so moving a line
 * changes what users see: 'clerk,admin' reaches the administrator check before the clerk check and
 * gives 'management'.
 */
function workspaceOf(role: string): AppWorkspace {
  const named = WORKSPACE_BY_NAME.get(role);
  if (named) return named;
  if (isTruckOwnerRole(role)) return 'truck_owner';
  if (isCustomerPortalRole(role)) return 'customer';
  if (isSupplierRole(role)) return 'supplier';
  if (isAdminRoleName(role)) return 'management';
  if (isAccountantRoleName(role)) return 'finance';
  if (hasRoleWord(role, 'clerk')) return 'clerk';
  // Unknown roles and empty text end as 'closed'. So does 'management' on its own, because that
  // workspace is for administrators.
  return hasRoleWord(role, 'driver') ? 'driver' : 'closed';
}

/**
 * For several roles this gives the tabs of one workspace: Finance with Driver gets the driver's
 * tabs, without the assistant that `workspaceTabNames` would add.
 */
export function workspaceTabNamesOne(role: RoleNames): readonly MainTabName[] {
  return SEATS[appWorkspace(role)].tabs;
}

export function workspaceModuleAllowOne(role: RoleNames): ReadonlySet<ModuleId> | null {
  return SEATS[appWorkspace(role)].modules;
}

/**
 * The roles that decide what the user sees. Truck owners, customers and suppliers get only that role's screens,
 * whatever other roles they have.
 */
function decidingRoles(roles: RoleNames): readonly string[] {
  const names = workspaceRoleList(roles);
  // The first such role in the user's own order decides: Admin, Truck Owner and Customer together
  // leave just 'truck owner'.
  const outsider = names.find((role) => isTruckOwnerRole(role) || isCustomerPortalRole(role) || isSupplierRole(role));
  return outsider === undefined ? names : [outsider];
}

export function workspaceTabNames(roles: RoleNames): readonly MainTabName[] {
  const names = decidingRoles(roles);
  // A single role keeps the order of its own list. This also lets a truck owner keep tabs such as
  // 'Command', which the filter below would drop. Without any role, the empty text leads to
  // 'closed'.
  if (names.length <= 1) return SEATS[workspaceOf(names[0] ?? '')].tabs;
  const tabs = new Set(names.flatMap((role) => SEATS[workspaceOf(role)].tabs));
  // Puts merged tabs in a fixed order: for Driver with Tracking, Modules moves ahead of Trips, and
  // Trips appears once.
  return STAFF_TABS.filter((tab) => tabs.has(tab));
}

/** The modules that the menu can show for these roles. Null allows all. */
export function workspaceModuleAllow(roles: RoleNames): ReadonlySet<ModuleId> | null {
  // A fresh set, because the sets in `SEATS` are shared. Without roles it stays empty and allows
  // nothing.
  const allowed = new Set<ModuleId>();
  for (const role of decidingRoles(roles)) {
    const { modules } = SEATS[workspaceOf(role)];
    // One role without a bound is enough to lift it, whatever the others allow.
    if (!modules) return null;
    for (const id of modules) allowed.add(id);
  }
  return allowed;
}

/** True for users who are only drivers. They work on the trip assigned to them. */
export function usesAssignedDriverTrip(roles: RoleNames): boolean {
  const names = workspaceRoleList(roles);
  // `every` alone would be true for a user without roles. Driver with Employee fails, because the
  // second role has its own workspace.
  return names.length > 0 && names.every((role) => workspaceOf(role) === 'driver');
}
