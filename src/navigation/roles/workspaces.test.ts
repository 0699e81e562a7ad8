/*
 * Checks which workspace, tabs and modules follow from a user's roles. The first table tests the
 * roles joined to one text, the second tests them role by role, so the same pair can give
 * different results. The last test covers users who only drive.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { RoleNames } from '@/core/roles/roles';

import { appWorkspace, usesAssignedDriverTrip, workspaceModuleAllow, workspaceTabNames } from './workspaces';

// Exact names come before the searches: 'Supplier Expense Entry' has its own workspace, but with
// Clerk in the same name it counts as supplier.
it.each<[RoleNames, string]>([
  [null, 'closed'],
  ['Management', 'closed'],
  ['Super_Admin', 'management'],
  ['Branch Admin', 'management'],
  ['Super Administrator', 'closed'],
  ['Senior Accountant', 'finance'],
  ['Finance Manager', 'closed'],
  [' finance ', 'finance'],
  ['HR-Manager', 'hr_manager'],
  ['Truck Driver', 'driver'],
  ['Customer Service', 'closed'],
  ['Customer Care Admin', 'management'],
  ['Corporate Customer', 'customer'],
  ['Supplier Expense Entry', 'supplier_expense'],
  ['Supplier Expense Entry Clerk', 'supplier'],
  [['Clerk', 'Admin'], 'management'],
  [['Finance', 'Clerk'], 'clerk'],
  [['Finance', 'Driver'], 'driver'],
])('seats %j in the workspace %s', (roles, workspace) => {
  expect(appWorkspace(roles)).toBe(workspace);
});

const OWNER_TABS = 'Command OwnerTrucks OwnerTasks OwnerDocuments Modules Profile';
const ALL_STAFF_TABS = 'Dashboard Assistant Modules Trips Trucks Tracking Profile';

/** One module from each list in `workspaces.ts`. */
const PROBES: readonly ModuleId[] = ['hr', 'invoices', 'banks', 'gps-ops'];

// Null stands for no bound, and empty text for a bound that lets none of the probes through.
it.each<[RoleNames, tabs: string, modules: string | null]>([
  [[' ', null], 'Profile', ''],
  [['CEO'], ALL_STAFF_TABS, null],
  [['Driver', ' '], 'Dashboard Trips Modules Profile', 'hr'],
  [['Driver', 'Clerk'], 'Dashboard Assistant Modules Trips Profile', 'hr invoices'],
  [['Driver', 'Tracking'], 'Dashboard Assistant Modules Trips Trucks Tracking Profile', 'hr gps-ops'],
  [['Management', 'Clerk'], 'Dashboard Assistant Modules Profile', 'hr invoices'],
  [['Accountant'], 'Dashboard Assistant Modules Profile', 'hr invoices banks'],
  [['Admin', 'Clerk'], ALL_STAFF_TABS, null],
  [['Admin', 'Truck Owner', 'Customer'], OWNER_TABS, null],
  [['Supplier', 'Clerk'], ALL_STAFF_TABS, null],
])('gives %j its tabs and its bound of modules', (roles, tabs, modules) => {
  expect(workspaceTabNames(roles).join(' ')).toBe(tabs);
  const bound = workspaceModuleAllow(roles);
  // Keeps null as it is. The ids come out in the order of `PROBES`, so the expected text must list
  // them that way.
  expect(bound && PROBES.filter((id) => bound.has(id)).join(' ')).toBe(modules);
});

it('tells who only drives', () => {
  const onlyDrives: readonly RoleNames[] = ['driver', ['Driver', 'Truck Driver']];
  // `every` is true for an empty list, so a user without roles needs a case here.
  const doesMore: readonly RoleNames[] = [[], ['Driver', 'Employee'], 'Clerk'];
  expect([onlyDrives.every(usesAssignedDriverTrip), doesMore.some(usesAssignedDriverTrip)]).toEqual([true, false]);
});
