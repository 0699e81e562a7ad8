import { buildRouteExpenseDetailKvRows, expenseExportFileSlug } from './routeExpenseSheets';

it('tells all that an expense says, and nothing that it does not', () => {
  const facts = buildRouteExpenseDetailKvRows({
    expense_id: 7,
    expense_type: 'Toll',
    expense_date: '2026-03-05T10:00:00Z',
    total_amount: 5000,
    paid_amount: -1,
    expense_currency: 'usd',
  });
  expect(facts.map((fact) => fact.join(': '))).toEqual([
    'Expense type: Toll',
    'Description: —',
    'Expense date: 2026-03-05',
    'Status: —',
    'Truck: —',
    'Supplier: —',
    'Bank account: —',
    'Total: TZS 5,000',
    'Paid: TZS 0',
    'Unpaid: TZS 5,000',
    'Line currency: USD',
    'Expense ID: 7',
  ]);
});

it.each([
  [{ id: 'k9m2p4q7r1s3', truck_no: 'T 123 ABC' }, 'expense-T-123-ABC-k9m2p4q7'],
  [{ supplier_name: 'Ñ' }, 'expense-row-x'],
  [{ id: 5 }, 'expense-expense-5'],
])('names the file of %j', (expense, name) => {
  expect(expenseExportFileSlug(expense, 'expense')).toBe(name);
});
