import { formatMoney } from '@/core/money/moneyText';

import { type DetailLine, personalExpenseHumanDetailLines } from './personalDetailLines';
import { financePrimaryLooksInternal, personalExpenseCardMeta, personalExpenseCardPrimary } from './personalLabels';
import { readPersonalFinanceOwnerDisplayName, rowMatchesPersonalOwnerFilter } from './personalOwner';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

it.each([
  [{ expense_name: `payroll-cost:${UUID}`, payroll_month: '2026-03' }, 'Payroll Salary Cost · March 2026'],
  [{ description: 'Payroll salary cost · june 2026' }, 'Payroll Salary Cost · June 2026'],
  [{ description: 'Payroll salary cost' }, 'Payroll Salary Cost'],
  [{ expense_name: UUID, description: `School fees · personal:${UUID}` }, 'School fees'],
  [{ expense_name: 'School fees', description: 'Paid 2025-03-05' }, 'School fees · March 2025'],
  [{ expense_name: 'Rent', description: 'for:202604' }, 'Rent · April 2026'],
  [{ name: UUID }, 'Personal expense'],
  [{ expense_name: `School fees for Neema and Juma · payroll-cost:${UUID}` }, 'Payroll Salary Cost'],
])('titles %j', (record, title) => {
  expect(personalExpenseCardPrimary(record)).toBe(title);
});

it('knows titles that nobody should read', () => {
  expect(['', 'Rent', `Payroll-cost:x`, UUID, `Salary payroll-cost:${UUID}`].map(financePrimaryLooksInternal)).toEqual([
    false,
    false,
    true,
    true,
    true,
  ]);
});

it('says what is known of amount and day', () => {
  expect(personalExpenseCardMeta({ amount: '1,500', date: '2025-03-05T23:00:00Z' }, formatMoney)).toBe(
    'TZS 1,500 · 5 March 2025',
  );
  expect(personalExpenseCardMeta({ amount: '', date: '—' }, formatMoney)).toBe('');
});

it.each([
  [{ owner: [{ firstName: 'Asha', last_name: 'Juma' }], owner_name: 'Other' }, 'Asha Juma'],
  [{ owner: UUID, owner_name: 'Asha' }, 'Asha'],
  [{ created_by: { email: 'asha@example.com' } }, 'asha@example.com'],
  [{}, ''],
])('names the owner of %j', (record, name) => {
  expect(readPersonalFinanceOwnerDisplayName(record)).toBe(name);
});

it('tells everybody what an entry is, and those who trace it what is stored', () => {
  const entry = {
    uuid: 'e1',
    owner_id: 'o1',
    expense_name: `School fees · payroll-cost:${UUID}`,
    total_amount: '1,500',
    date: '2025-03-05',
  };
  const names = { ownerName: 'Asha', supplierLabel: '—', accountLabel: '', formatMoney };
  const texts = (lines: readonly DetailLine[]) => lines.map(({ label, value }) => `${label}: ${value}`);
  expect(texts(personalExpenseHumanDetailLines(entry, names))).toEqual([
    'Expense: School fees',
    'Person: Asha',
    'Amount: TZS 1,500',
    'Expense date: 5 March 2025',
  ]);
});

it.each([
  ['', '', true],
  ['O1', '', true],
  ['', ' asha  JUMA ', true],
  ['', 'asha', false],
  ['o2', 'asha', true],
  ['o2', '', false],
])('filters by the owner "%s", "%s": %s', (id, label, matches) => {
  expect(rowMatchesPersonalOwnerFilter({ owner_id: 'o1', owner_name: 'Asha Juma' }, id, label)).toBe(matches);
});
