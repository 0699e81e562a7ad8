/*
 * Checks the role judges with names typed in mixed case, with hyphens, underscores or extra
 * spaces, alone or as one user's list. A table pairs judges with the names they must accept and
 * refuse, and one parameterised test runs through it. Separate tests cover single names, user
 * records, the owner build and profile labels. The build config is reset before each test, because
 * the answer of canMutateByRole depends on it.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import {
  canManageTrackingProviderSettings,
  canMutateByRole,
  canPostFinancialDocument,
  canViewFullTruckFleet,
  formatRoleLabelForProfile,
  isAdminRole,
  isCrmPosterAllowedRole,
  isCustomerPortalRole,
  isOpsRole,
  isSupplierRole,
  isTruckOwnerRole,
  isTruckOwnerUserRecord,
  type RoleNames,
} from './roles';

beforeEach(() => setBuildConfig({}));

type RoleCase = readonly [(roles: RoleNames) => boolean, yes: readonly RoleNames[], no: readonly RoleNames[]];

/**
 * A list inside a row is one user with several roles, not several cases. 'administration' must
 * fail because the pattern wants whole words, and 'superadmin' counts as administrator although
 * the ops list lacks that spelling.
 */
const cases: readonly RoleCase[] = [
  [
    isAdminRole,
    ['CEO', 'Super-Admin', 'superadmin', 'System Administrator', 'admin_assistant', ['Clerk', 'Admin']],
    ['administration', 'admins', '', [], ['Admin', 'Truck-Owner'], ['Admin', 'Supplier'], ['Admin', 'Customer']],
  ],
  [isOpsRole, [' Super   Admin ', 'super-admin', 'Senior Accountant'], ['superadmin', 'CEO', 'Driver']],
  [
    canViewFullTruckFleet,
    ['Management', 'Fleet Finance', 'Super_Admin', 'administrator'],
    ['Driver', '', ['CEO', 'Supplier']],
  ],
  [
    canPostFinancialDocument,
    ['Finance Officer', 'Head of Accounting', 'CEO', 'super_admins'],
    ['Financial Controller', 'Supplier Expense Entry', 'Operations', null],
  ],
  [
    isCustomerPortalRole,
    ['Customer', 'Client', 'Customer Portal', ['Admin', 'Client']],
    ['Customer Service', 'Customer Success', 'Clients'],
  ],
  [isSupplierRole, ['Supplier', 'Fuel Supplier'], ['Supplier Expense Entry']],
  [
    isTruckOwnerRole,
    ['Truck  Owner ', 'truck_owner', 'Truck-Owner', 'TruckOwner', ['Admin', 'truck_owner']],
    ['Owner', 'Truck', [''], undefined],
  ],
  [
    canMutateByRole,
    ['Driver', '', [], 'truck_owner', ['Viewer', 'Clerk']],
    ['Viewer', 'Guest', 'Client', ['Viewer', 'Guest'], ['Clerk', 'Customer']],
  ],
];

it.each(cases.map((row) => [row[0].name, ...row] as const))('%s judges every role', (_name, judge, yes, no) => {
  // Collecting the misjudged names, instead of asserting one by one, makes a failure show all of
  // them.
  expect(yes.filter((role) => !judge(role))).toEqual([]);
  expect(no.filter(judge)).toEqual([]);
});

it('judges a single role name', () => {
  expect(['Clerk', 'supplier', 'Truck-Owner', 'Driver', 'Fuel Supplier'].filter(isCrmPosterAllowedRole)).toEqual([
    'Clerk',
    'supplier',
    'Truck-Owner',
  ]);
  expect(['Vice-CEO', 'Admin', '', 'Accountant'].filter(canManageTrackingProviderSettings)).toEqual([
    'Vice-CEO',
    'Admin',
  ]);
});

it('finds the truck owners among user records, however their role is sent', () => {
  const owners = [
    { role: { role_name: 'Truck Owner' } },
    { roleName: 'truck_owner' },
    { role: ['Driver', 'Truck Owner'] },
  ];
  // The first field present decides: role_name says Driver, so the Truck Owner in role isn't
  // looked at.
  const others = [{ role_name: 'Driver', role: 'Truck Owner' }, {}, null];
  expect([...owners, ...others].filter(isTruckOwnerUserRecord)).toEqual(owners);
});

it('lets nobody edit in the owner build', () => {
  setBuildConfig({ settings: { appVariant: 'owner' } });
  expect(canMutateByRole('Admin')).toBe(false);
});

// Only first letters are raised, so 'HR' keeps its capitals, but 'ADMIN' is a fixed label and is
// lowered first. The apostrophe separates words, hence 'D’Équipe'.
it.each([
  ['truck owner', 'Truck Owner'],
  ['truck_owner', 'Truck Owner'],
  ['ADMIN', 'Admin'],
  [' fleet manager', 'Fleet Manager'],
  ['chef d’équipe HR', 'Chef D’Équipe HR'],
  [' ', ''],
])('labels %j as %j', (role, label) => {
  expect(formatRoleLabelForProfile(role)).toBe(label);
});
