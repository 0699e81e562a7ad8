/*
 * Checks which tab HR opens on and which tabs are offered to users outside HR. Roles go through
 * buildHrRights, so a change to a role's rights can fail these cases too.
 */
import { buildHrRights, buildPersonalHrTabs, findInitialHrTab } from './tabRights';

/**
 * Without a recordId, a mileage notice leads to 'mileage' even for a clerk, who would otherwise
 * land on 'approvals'.
 */
const notice = (screen: string, recordId = '') => ({ screen, recordId, eventType: '', employeeId: null });

it.each([
  ['HR Manager', '', null, 'overview'],
  ['HR Manager', 'payroll', null, 'payroll'],
  ['Clerk', 'Payroll', null, 'payroll'],
  // A query can't open a tab that the user has no right to see.
  ['Driver', 'payroll', null, 'home'],
  ['HR Manager', 'payroll', notice('leave'), 'profile'],
  ['Clerk', '', notice('leave'), 'home'],
  ['Clerk', '', notice('mileage', '7'), 'approvals'],
  ['Clerk', '', notice('mileage'), 'mileage'],
  ['Driver', '', notice('mileage', '7'), 'mileage'],
] as const)('opens %s with "%s" and %j on %s', (role, query, noticed, tab) => {
  expect(findInitialHrTab(query, noticed, buildHrRights(role))).toBe(tab);
});

it.each([
  ['Driver', 'My HR, My Mileage'],
  ['Clerk', 'My HR, Record salary, Mileage payments'],
  ['Employee', 'My HR'],
])('offers a %s %s', (role, labels) => {
  // Joining the labels makes the test check their order too.
  const chips = buildPersonalHrTabs(buildHrRights(role)).map(({ label }) => label);
  expect(chips.join(', ')).toBe(labels);
});
