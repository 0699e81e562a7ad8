import { expenseFixTargetPaidTzs, patchExpenseRowAfterSupplierFullPay, supplierPaySkipReason } from './payRules';

it.each([
  [{ total_amount: 100_000, paid_amount: 120_000 }, 100_000],
  [{ paid_amount: 120_000, unpaid_amount: -20_000 }, 100_000],
  [{ amount: '50,000', paid_amount: 0 }, 50_000],
])('knows what %j should say was paid', (expense, paid) => {
  expect(expenseFixTargetPaidTzs(expense)).toBe(paid);
});

it.each([
  ['route', { status: 'Paid', supplier_id: 1, total_amount: 5 }, 'tayari paid'],
  ['route', { total_amount: 5 }, 'hakuna supplier/account'],
  ['route', { supplier_id: 1, total_amount: 5, paid_amount: 5 }, 'salio unpaid ni 0'],
  ['monthly', { account_id: 1, amount: 5 }, 'hakuna supplier'],
] as const)('says why a %s expense %j is left out', (sort, expense, reason) => {
  expect(supplierPaySkipReason(expense, sort)).toBe(reason);
});

it('never shows more paid than the expense was', () => {
  const paid = patchExpenseRowAfterSupplierFullPay({ total_amount: 100_000, paid_amount: 40_000 }, 70_000, 'route');
  expect(paid).toMatchObject({ paid_amount: 100_000, unpaid_amount: 0, status: 'paid' });
});
