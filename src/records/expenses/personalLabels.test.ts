import { formatMoney } from '@/core/money/moneyText';

import { financePrimaryLooksInternal, personalExpenseCardMeta, personalExpenseCardPrimary } from './personalLabels';
import { readPersonalFinanceOwnerDisplayName } from './personalOwner';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

it.each([
  [{ expense_name: `payroll-cost:${UUID}`, payroll_month: '2026-03' }, 'Payroll Salary Cost · March 2026'],
  [{ description: 'Payroll salary cost · june 2026' }, 'Payroll Salary Cost · June 2026'],
  [{ description: 'Payroll salary cost' }, 'Payroll Salary Cost'],
  [{ expense_name: UUID, description: `School fees · personal:${UUID}` }, 'School fees'],
  [{ expense_name: 'School fees', description: 'Paid 2025-03-05' }, 'School fees · March 2025'],
  [{ expense_name: 'Rent', description: 'for:202604' }, 'Rent · April 2026'],
  [{ name: UUID }, 'Personal expense'],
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
