import type { RoleNames } from '@/core/roles/roles';
import { ceoActionRegistryForRole } from '@/navigation/opening/quickActions';
import { workspaceModuleAllow } from '@/navigation/roles/workspaces';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { MODULE_BLURB } from './blurbs';
import { dailyWorkFromInitial, dailyWorkTarget } from './dailyWork';
import { groupForModule, NAV_GROUPS } from './groups';
import { getModuleIconName } from './icons';
import { MODULE_SEARCH_ALIASES, moduleMatchesSearch } from './moduleSearch';
import { ALL_MODULES, findModule } from './registry';
import { roleNavShortcuts } from './roleShortcuts';
import {
  filterModulesForRole,
  isModuleHiddenForRole,
  isReportCenterReportVisible,
  resolveCreditorTruckOwnerLookupModuleId,
} from './visibility';

const WORKSPACES = [
  'management',
  'finance',
  'clerk',
  'employee',
  'driver',
  'truck_owner',
  'tracking',
  'closed',
] as const;

beforeEach(() => setBuildConfig({}));

function useOwnerEdition() {
  setBuildConfig({ settings: { appVariant: 'owner' } });
}

function menu(roles: RoleNames, showAll = false): readonly string[] {
  return filterModulesForRole(ALL_MODULES, roles, { showAll }).map(({ id }) => id);
}

it('shows every module in exactly one group', () => {
  const grouped = NAV_GROUPS.flatMap(({ ids }) => ids).sort();
  expect(grouped).toEqual(ALL_MODULES.map(({ id }) => id).sort());
  expect([groupForModule('stats')?.id, groupForModule('no-such-module')]).toEqual(['reports', undefined]);
});

it('names no module that is not there', () => {
  const named = [
    ...Object.keys(MODULE_BLURB),
    ...Object.keys(MODULE_SEARCH_ALIASES),
    ...(workspaceModuleAllow(['Finance', 'Tracking']) ?? []),
    ...WORKSPACES.flatMap(roleNavShortcuts).map(({ moduleId }) => moduleId),
    ...ceoActionRegistryForRole('Admin').map(({ moduleId }) => moduleId),
  ];
  expect(named.filter((id) => !findModule(id))).toEqual([]);
});

it.each([
  ['renew', ['truck-documents', 'trailer-documents', 'document-review']],
  [' Truck documents', ['truck-documents']],
  ['insurance truck', []],
  ['expense_type_export', ['reports-expense-type-export']],
])('finds "%s"', (text, ids) => {
  const found = ALL_MODULES.filter((entry) => moduleMatchesSearch(entry, text)).map(({ id }) => id);
  expect(found.sort()).toEqual([...ids].sort());
});

it('has an icon for every id', () => {
  expect(['trucks', 'document-review', 'selcom-disbursement', 'truck-wash'].map(getModuleIconName)).toEqual([
    'car-sport-outline',
    'document-outline',
    'apps-outline',
    'car-outline',
  ]);
});

it.each<[RoleNames, number]>([
  ['Admin', 86],
  ['Management', 0],
  ['Clerk', 16],
  ['Finance', 42],
  ['Tracking', 13],
  ['Customer', 0],
  ['Supplier', 70],
  [['Management', 'Clerk'], 17],
  [['Admin', 'Supplier'], 72],
])('lists for %j %i modules', (roles, count) => {
  expect(menu(roles)).toHaveLength(count);
});

it.each<[RoleNames, string]>([
  ['Driver', 'requests-approvals hr fleet-maintenance'],
  ['HR Manager', 'requests-approvals hr'],
  ['Expense Approval', 'staff-expenses requests-approvals'],
  ['Truck Owner', 'truck-owners'],
])('lists for %s just %s', (roles, ids) => {
  expect(menu(roles).join(' ')).toBe(ids);
});

it('shows all modules on request, but for those that ask for a right', () => {
  expect([menu('Management', true).length, menu('Customer', true).length, menu('Truck Owner', true)]).toEqual([
    83,
    82,
    ['truck-owners'],
  ]);
});

it('opens by link what the menu leaves out, within the rights', () => {
  const hidden = (roles: RoleNames) =>
    ALL_MODULES.filter(({ id }) => isModuleHiddenForRole(id, roles, false)).map(({ id }) => id);
  expect(hidden('Management')).toEqual(['truck-owners', 'users', 'hr', 'fleet-maintenance']);
  expect(hidden('Truck Owner')).toHaveLength(85);
  expect(hidden('Driver')).toContain('creditors');
});

it('follows the rights in the report center and in the look-up of a creditor', () => {
  const reports = ['rpt-creditors', 'rpt-truck-owners', 'rpt-trips'];
  const visible = (roles: RoleNames) => reports.filter((id) => isReportCenterReportVisible(id, roles, false));
  expect([visible('Accountant'), visible('Driver'), visible('Truck Owner')]).toEqual([
    ['rpt-creditors', 'rpt-trips'],
    ['rpt-trips'],
    ['rpt-truck-owners'],
  ]);
  const lookup = (roles: RoleNames) => resolveCreditorTruckOwnerLookupModuleId(roles, false);
  expect([lookup('Admin'), lookup('Accountant'), lookup('Truck Owner')]).toEqual([
    'truck-owners',
    'invoices',
    'truck-owners',
  ]);
});

it('knows one module in the edition for truck owners', () => {
  useOwnerEdition();
  expect([menu('Admin'), menu('Accountant'), menu('Accountant', true).length]).toEqual([['truck-owners'], [], 85]);
  expect([
    isModuleHiddenForRole('trucks', 'Admin', false),
    isModuleHiddenForRole('truck-owners', 'Admin', false),
  ]).toEqual([true, false]);
  expect(isReportCenterReportVisible('rpt-trips', 'Admin', false)).toBe(false);
  expect(resolveCreditorTruckOwnerLookupModuleId('Admin', false)).toBe('my-invoices');
});

it.each([
  [' PAY:ready ', 'make_payment'],
  ['payroll-run', 'payroll_payment'],
  ['payment', 'request_payment'],
  ['post', 'post_expense'],
  [undefined, 'request_payment'],
])('opens the money work "%s" as %s', (workflow, action) => {
  expect(dailyWorkFromInitial(workflow)).toBe(action);
});

it('leads every counter of the money work to its payments', () => {
  const targets = ['awaiting_approval', 'payroll_payment', 'processing', 'unheard of'].map(dailyWorkTarget);
  expect(targets.map(({ workflow, query }) => workflow ?? query)).toEqual([
    'request',
    'payroll',
    'pay:history',
    'pay:requests',
  ]);
});
