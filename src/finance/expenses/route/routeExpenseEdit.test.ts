import { toggledStatus } from '@/records/toggledStatus';

import { validateRouteExpenseFields } from '../expenseLine';
import { expenseStatusBody, routeExpenseEditBody, routeExpenseEditDraft } from './routeExpenseEdit';

const diesel = {
  expense_type_id: 't1',
  expense_type: 'Diesel',
  item_number: 250.5,
  item_price: 3000,
  total_amount: 751_500,
  description: 'Tunduma',
  expense_date: '2026-03-05T00:00:00Z',
  supplier: { id: 's1', supplier_name: 'Alpha Diesel Ltd' },
  status: 'unpaid',
};

it('changes nothing of an expense but what was typed', () => {
  const draft = routeExpenseEditDraft(diesel);
  expect(validateRouteExpenseFields(draft)).toEqual({});
  const unchanged = {
    supplier_id: 's1',
    expense_type_id: 't1',
    item_number: 250.5,
    item_price: 3000,
    total_amount: 751_500,
    description: 'Tunduma',
    expense_date: '2026-03-05',
    status: 'unpaid',
  };
  expect(routeExpenseEditBody(draft, diesel)).toEqual(unchanged);
  expect(routeExpenseEditBody({ ...draft, description: ' ' }, diesel)).toEqual({ ...unchanged, description: '' });
  expect(expenseStatusBody(diesel, 'open')).toEqual({ ...unchanged, status: 'open' });
});

it('works out a unit price that is missing, and keeps the cents of one that nobody touched', () => {
  const unpriced = { ...diesel, item_number: 3, item_price: 0, total_amount: 90_000 };
  const emptied = { ...routeExpenseEditDraft(unpriced), item_price: '' };
  expect(routeExpenseEditBody(emptied, unpriced)).toMatchObject({ item_number: 3, item_price: 30_000 });
  const dollars = { ...diesel, item_number: 1, item_price: '12.50', total_amount: '12.50' };
  const cents = { item_price: 12.5, total_amount: 12.5 };
  expect(routeExpenseEditBody(routeExpenseEditDraft(dollars), dollars)).toMatchObject(cents);
  expect(expenseStatusBody(dollars, 'paid')).toMatchObject(cents);
});

it('toggles between open and paid what has a type and an amount', () => {
  const statuses = ['unpaid', 'partially paid', 'Closed', 'open', 'pending', undefined];
  expect(statuses.map((status) => toggledStatus({ status }))).toEqual(['open', 'open', 'open', 'paid', 'paid', 'paid']);
  const lacking = [{ expense_type_id: null }, { total_amount: 0, item_price: 0 }];
  expect(lacking.map((lack) => expenseStatusBody({ ...diesel, ...lack }, 'paid'))).toEqual([null, null]);
});
