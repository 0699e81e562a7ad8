import type { RoleNames } from '@/core/roles/roles';

import { appWorkspace, usesAssignedDriverTrip, workspaceModuleAllow, workspaceTabNames } from './workspaces';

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

it.each<[RoleNames, tabs: string, modules: number | null]>([
  [[' ', null], 'Profile', 0],
  [['CEO'], ALL_STAFF_TABS, null],
  [['Driver', ' '], 'Dashboard Trips Modules Profile', 3],
  [['Driver', 'Clerk'], 'Dashboard Modules Trips Profile', 17],
  [['Driver', 'Tracking'], 'Dashboard Modules Trips Trucks Tracking Profile', 16],
  [['Management', 'Clerk'], 'Dashboard Modules Profile', 17],
  [['Accountant'], 'Dashboard Modules Profile', 43],
  [['Admin', 'Clerk'], ALL_STAFF_TABS, null],
  [['Admin', 'Truck Owner', 'Customer'], OWNER_TABS, null],
  [['Supplier', 'Clerk'], ALL_STAFF_TABS, null],
])('gives %j its tabs and its bound of modules', (roles, tabs, modules) => {
  expect(workspaceTabNames(roles).join(' ')).toBe(tabs);
  expect(workspaceModuleAllow(roles)?.size ?? null).toBe(modules);
});

it('tells who only drives', () => {
  const onlyDrives: readonly RoleNames[] = ['driver', ['Driver', 'Truck Driver']];
  const doesMore: readonly RoleNames[] = [[], ['Driver', 'Employee'], 'Clerk'];
  expect([onlyDrives.every(usesAssignedDriverTrip), doesMore.some(usesAssignedDriverTrip)]).toEqual([true, false]);
});
