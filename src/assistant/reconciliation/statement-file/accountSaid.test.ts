/*
 * Checks that a shortened place name in a text, such as DSM or TDM, scores its own petty cash
 * account highest.
 */
import { scoreAccount } from './accountSaid';

const ACCOUNTS = ['Petty cash Dar es Salaam', 'Petty cash Tunduma'].map((account_name) => ({ account_name }));

it.each([
  ['HARBO DSM PETTY CASH', 'Petty cash Dar es Salaam'],
  ['HARBO TDM PETTY CASH', 'Petty cash Tunduma'],
])('"%s" names %s most', (text, name) => {
  const [best] = ACCOUNTS.toSorted((a, b) => scoreAccount(b, text) - scoreAccount(a, text));
  expect(best?.account_name).toBe(name);
});
