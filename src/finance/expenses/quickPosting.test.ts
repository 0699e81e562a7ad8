import { expenseQuickActionsForRole } from './quickPosting';

it.each([
  [['Admin'], ['supplier', 'indirect', 'personal']],
  [['Accountant'], ['supplier', 'indirect']],
  [
    ['admin', 'clerk'],
    ['supplier', 'indirect'],
  ],
  [['Admin', 'Truck Owner'], ['personal']],
  [['Invoice Submission'], []],
])('offers %j what they may post', (roles, ids) => {
  expect(expenseQuickActionsForRole(roles).map(({ id }) => id)).toEqual(ids);
});

it('sends staff with an assigned supplier to a module of their own', () => {
  expect(expenseQuickActionsForRole(['Supplier_Expense-Entry'])).toMatchObject([{ moduleId: 'staff-expenses' }]);
});
