import { accountClarificationMessage, accountNameSuggestions, findAccount } from './accounts';

const account = (id: string, bank_name: string, account_name: string, currency: string, status = 'active') => ({
  ...{ id, bank_name, account_name, currency, status },
  account_number: `0150${id}`,
});
const ACCOUNTS = [
  account('1', 'NMB', 'Main dollars', 'USD'),
  account('2', 'NMB', 'Main', 'TZS'),
  account('3', 'NMB', 'Main reserve', 'TZS'),
  account('4', 'CRDB', 'Main', 'TZS', 'inactive'),
  account('5', 'CRDB', 'Salary account', 'TZS'),
];

test.each([
  ['Main', 'TZS', '2'],
  ['NMB main reserve', 'TZS', '3'],
  ['NMB', 'USD', '1'],
  ['NMB dola', 'TZS', '1'],
  ['Main dollars', 'TZS', '1'],
  ['CRDB', 'TZS', '5'],
  ['CRDB USD', 'TZS', undefined],
  // Two shilling accounts fit "NMB" equally well, so neither is chosen.
  ['NMB', 'TZS', undefined],
] as const)('"%s" for money in %s is account %s', (name, currency, id) => {
  expect(findAccount(ACCOUNTS, name, currency)?.id).toBe(id);
});

test('a name of several accounts is asked about, and each answer finds its own', () => {
  expect(accountClarificationMessage(ACCOUNTS, 'NMB')).toBe(
    '"NMB" ni akaunti gani? Zipo 2: NMB · Main, NMB · Main reserve.',
  );
  const names = accountNameSuggestions(ACCOUNTS, 'NMB');
  expect(names.map((name) => findAccount(ACCOUNTS, name)?.id)).toEqual(['2', '3']);
});
