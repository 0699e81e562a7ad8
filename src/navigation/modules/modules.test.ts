/*
 * Tests the registry of modules together with the rules on who sees what: groups, search, icons,
 * menus, links, reports and the daily money work. Most expectations are lists of module ids,
 * worked out from the whole registry, so a new module or a changed right shows up here. Small
 * helpers turn roles into such lists.
 */
import type { RoleNames } from '@/core/roles/roles';
import {
  filterModulesForRole,
  isModuleHiddenForRole,
  isReportCenterReportVisible,
  resolveCreditorTruckOwnerLookupModuleId,
} from '@/navigation/roles/moduleVisibility';
import { workspaceModuleAllow } from '@/navigation/roles/workspaces';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { dailyWorkFromInitial, dailyWorkTarget } from './dailyWork';
import { getModuleIconName } from './icons';
import { moduleMatchesSearch } from './moduleWords';
import { ALL_MODULES, groupForModule, NAV_GROUPS } from './registry';

// The edition is global state, so it is reset here. Otherwise the test for truck owners would
// change those after it.
beforeEach(() => setBuildConfig({}));

function useOwnerEdition() {
  setBuildConfig({ settings: { appVariant: 'owner' } });
}

/**
 * The ids come in the order of `ALL_MODULES`, which the joined texts below depend on.
 */
function menu(roles: RoleNames, showAll = false): readonly string[] {
  return filterModulesForRole(ALL_MODULES, roles, { showAll }).map(({ id }) => id);
}

it('shows every module in exactly one group', () => {
  // `flatMap` keeps duplicates, so a module in two groups makes the lists differ just as a missing
  // one does.
  const grouped = NAV_GROUPS.flatMap(({ ids }) => ids).sort();
  expect(grouped).toEqual(ALL_MODULES.map(({ id }) => id).sort());
  expect(groupForModule('stats')?.id).toBe('reports');
});

// The third row finds nothing although both words occur, because the text is searched as one
// piece. The last has underscores, so the hyphenated id can't be what matches it.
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
  // Two ids get their module's own icon or a fallback by name; 'truck-wash' is no module and gets
  // its icon from the pattern for trucks.
  expect(['trucks', 'document-review', 'selcom-disbursement', 'truck-wash'].map(getModuleIconName)).toEqual([
    'car-sport-outline',
    'document-outline',
    'apps-outline',
    'car-outline',
  ]);
});

/** The modules that the menu hides, although the user's workspace allows them. */
function leftOut(roles: RoleNames, showAll = false): readonly string[] {
  const shown = menu(roles, showAll);
  const bound = showAll ? null : workspaceModuleAllow(roles);
  // Without a bound, as with `showAll`, every hidden module counts. With one, modules outside the
  // workspace are skipped, as their absence is expected.
  return ALL_MODULES.flatMap(({ id }) => (!shown.includes(id) && (bound?.has(id) ?? true) ? [id] : []));
}

/**
 * Inserted in the middle of longer texts below, so its ids must keep the registry's order.
 */
const FULL_FLEET_ONLY =
  'reports-financial-exceptions reports-truck-profit reports-trip-control reports-diesel-duplicates reports-orders reports-stocks';

// Rows with two roles show that rights add up: a clerk alone misses 'document-review', but not
// together with 'Management'.
it.each<[RoleNames, string]>([
  ['Admin', ''],
  ['Clerk', 'document-review'],
  ['Finance', 'staff-expenses'],
  ['Tracking', ''],
  [['Management', 'Clerk'], ''],
  [
    'Supplier',
    `creditors debtors truck-owners ${FULL_FLEET_ONLY} staff-expenses users roles document-review hr fleet-maintenance stats`,
  ],
  [['Admin', 'Supplier'], `creditors debtors truck-owners ${FULL_FLEET_ONLY} users roles document-review hr stats`],
])('leaves out for %j just "%s"', (roles, ids) => {
  expect(leftOut(roles).join(' ')).toBe(ids);
});

// These roles have short menus, so the whole menu is compared instead of what is missing from it.
it.each<[RoleNames, string]>([
  ['Driver', 'requests-approvals hr fleet-maintenance'],
  ['HR Manager', 'requests-approvals hr'],
  ['Expense Approval', 'staff-expenses requests-approvals'],
  ['Truck Owner', 'truck-owners'],
  ['Management', ''],
  ['Customer', ''],
])('lists for %s just %s', (roles, ids) => {
  expect(menu(roles).join(' ')).toBe(ids);
});

it('shows all modules on request, but for those that ask for a right', () => {
  expect([leftOut('Management', true), leftOut('Customer', true), menu('Truck Owner', true)]).toEqual([
    ['staff-expenses', 'hr', 'fleet-maintenance'],
    ['staff-expenses', 'document-review', 'hr', 'fleet-maintenance'],
    ['truck-owners'],
  ]);
});

it('opens by link what the menu leaves out, within the rights', () => {
  // Passing false as the second argument turns the list round to the modules that may be opened.
  const hidden = (roles: RoleNames, isHidden = true) =>
    ALL_MODULES.filter(({ id }) => isModuleHiddenForRole(id, roles, false) === isHidden).map(({ id }) => id);
  // The menu of this role is empty, yet a link is refused for these four modules only.
  expect(hidden('Management')).toEqual(['truck-owners', 'users', 'hr', 'fleet-maintenance']);
  expect(hidden('Truck Owner', false)).toEqual(['truck-owners']);
  expect(hidden('Driver')).toContain('creditors');
});

it('follows the rights in the report center and in the look-up of a creditor', () => {
  const reports = ['rpt-creditors', 'rpt-truck-owners', 'rpt-trips'];
  // Filters the three sample reports in their order, so the full list means that none is hidden.
  const visible = (roles: RoleNames) => reports.filter((id) => isReportCenterReportVisible(id, roles, false));
  expect([visible('Accountant'), visible('Clerk'), visible('Driver'), visible('Truck Owner')]).toEqual([
    reports,
    ['rpt-creditors', 'rpt-trips'],
    ['rpt-trips'],
    ['rpt-truck-owners'],
  ]);
  const lookup = (roles: RoleNames) => resolveCreditorTruckOwnerLookupModuleId(roles, false);
  // A clerk can't open the truck owners, so the look-up leads to the invoices instead.
  expect([lookup('Admin'), lookup('Clerk'), lookup('Truck Owner')]).toEqual([
    'truck-owners',
    'invoices',
    'truck-owners',
  ]);
});

it('knows one module in the edition for truck owners', () => {
  useOwnerEdition();
  // Even an admin's menu shrinks to the one module, and a clerk, who has no right to it, is left
  // with nothing.
  expect([menu('Admin'), menu('Clerk'), leftOut('Accountant', true)]).toEqual([
    ['truck-owners'],
    [],
    ['staff-expenses'],
  ]);
  expect([
    isModuleHiddenForRole('trucks', 'Admin', false),
    isModuleHiddenForRole('truck-owners', 'Admin', false),
  ]).toEqual([true, false]);
  expect(isReportCenterReportVisible('rpt-trips', 'Admin', false)).toBe(false);
  // Outside this edition the same call gives 'truck-owners' for an admin.
  expect(resolveCreditorTruckOwnerLookupModuleId('Admin', false)).toBe('my-invoices');
});

// The first row needs both trimming and lower case to match 'pay:'. 'payment' has no colon and so
// counts as a request.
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
  // Salaries have no workflow, so their query is compared instead. The unknown counter shows the
  // fallback.
  expect(targets.map(({ workflow, query }) => workflow ?? query)).toEqual([
    'request',
    'payroll',
    'pay:history',
    'pay:requests',
  ]);
});
