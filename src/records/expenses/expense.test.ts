import { readExpense } from './expense';

it.each([
  [{ expense_date: '2026-03-05T22:30:00Z', created_at: '2026-03-09' }, '2026-03-05'],
  [{ expense_date: ' ', date: '5/3/2026' }, '2026-03-05'],
  // Entered after midnight in Dar es Salaam.
  [{ expense_date: null, created_at: '2026-03-05T21:30:00Z' }, '2026-03-06'],
  [{ created_at: 'soon' }, ''],
])('finds the day of %j', (expense, day) => {
  expect(readExpense(expense).day).toBe(day);
});

it('tells what is missing from what is 0', () => {
  const amounts = { total_amount: null, amount: '1,500.50', paid_amount: 0, item_number: '' };
  expect(readExpense(amounts)).toMatchObject({ total: 1500.5, paid: 0, unpaid: null, quantity: null });
});
