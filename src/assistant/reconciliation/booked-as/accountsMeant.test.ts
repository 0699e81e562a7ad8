/*
 * Checks that withTillCalled adds "to" and the till's name where a narration means one town's
 * till, and otherwise returns it unchanged.
 */
import { withTillCalled } from './accountsMeant';

const TILLS = ['Petty cash Dar es Salaam', 'Petty cash Tunduma'].map((account_name) => ({
  bank_name: 'Cash',
  account_name,
}));

// "TUNDUMA BRANCH ATM WDL" has neither a till word nor cash with an office.
it.each([
  ['Cash Tunduma office - E. Nyoni', 'Petty cash Tunduma'],
  ['FLOAT TUNDUMA', 'Petty cash Tunduma'],
  ['CASH TO H OMARI DSM OFFICE', 'Petty cash Dar es Salaam'],
  ['TUNDUMA BRANCH ATM WDL', undefined],
  ['OFFICE RENT TUNDUMA', undefined],
  ['CASH TUNDUMA OFFICE, WEIGHBRIDGE', undefined],
])('"%s" is put into the till %s', (narration, till) => {
  expect(withTillCalled(narration, TILLS)).toBe(till ? `${narration} to ${till}` : narration);
});
