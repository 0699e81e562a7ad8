import {
  assignedRolePreview,
  replacePrimaryAssignment,
  roleAssignmentPayload,
  roleCombinationError,
  unusedSearch,
} from './roleAssignment';

const ROLES = ['Accountant', 'Clerk', 'Driver'].map((label) => ({ id: label[0] ?? '', label }));

it.each([
  ['removes the one before', 'A', 'B', ['A', 'C'], false, 'B', ['C']],
  ['keeps it first and once', 'A', 'B', ['C', 'A'], true, 'B', ['A', 'C']],
  ['takes the new one out of the additional roles', 'A', 'B', ['C', 'B'], true, 'B', ['A', 'C']],
  ['changes nothing for a blank one', 'A', ' ', ['C', ' C ', ''], false, 'A', ['C']],
  ['needs none before', '', 'B', ['C'], true, 'B', ['C']],
])('replacing the primary role %s', (_, previousPrimaryId, nextPrimaryId, additionalIds, keep, primaryId, left) => {
  expect(
    replacePrimaryAssignment({ previousPrimaryId, nextPrimaryId, additionalIds, retainPreviousPrimary: keep }),
  ).toEqual({ primaryId, additionalIds: left });
});

it.each([
  [['truck_owner'], undefined],
  [['Truck-Owner', 'Accountant'], 'Truck Owner'],
  [['Customer', 'Supplier'], 'Customer'],
  [['Clerk', 'Fuel Supplier'], 'Supplier'],
  [['Customer Service', 'customer support officer', 'supplier-expense_entry'], undefined],
])('judges the roles %j', (names, kind) => {
  expect(roleCombinationError(names)).toBe(
    kind ? `The ${kind} role cannot be combined with an internal staff role.` : null,
  );
});

it('shows, sends and offers roles', () => {
  expect(assignedRolePreview(ROLES, 'A', ['A', 'gone'])).toEqual({
    primary: 'Accountant',
    additional: ['gone'],
    removedHint: '',
  });
  expect(assignedRolePreview(ROLES, '', [])).toEqual({
    primary: 'None',
    additional: [],
    removedHint: 'No roles are selected.',
  });
  expect(roleAssignmentPayload(' A ', ['C', 'A', 'C'])).toEqual({ role_id: 'A', additional_role_ids: ['C'] });
  expect(unusedSearch(ROLES, ' R', 'D', []).map(({ label }) => label)).toEqual(['Clerk']);
});
