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

it('sends what was changed of an expense, and its amounts together', () => {
  const opened = routeExpenseEditDraft(diesel);
  const changesWith = (typed: object) => routeExpenseEditBody(opened, { ...opened, ...typed });
  expect(validateRouteExpenseFields(opened)).toEqual({});
  expect(changesWith({})).toEqual({});
  const other = { description: '', expense_date: '2026-03-06' };
  expect(changesWith({ ...other, description: ' ' })).toEqual(other);
  const amounts = { item_number: 300, item_price: 3000, total_amount: 900_000 };
  expect(changesWith({ item_number: '300', amount: '900,000' })).toEqual(amounts);
  // A price that is missing follows from the others.
  expect(changesWith({ item_number: '300', item_price: '', amount: '900,000' })).toEqual(amounts);
});

it('toggles between open and paid what has a type and an amount', () => {
  const statuses = ['unpaid', 'partially paid', 'Closed', 'open', 'pending', undefined];
  expect(statuses.map((status) => toggledStatus({ status }))).toEqual(['open', 'open', 'open', 'paid', 'paid', 'paid']);
  const lacking = [{ expense_type_id: null }, { total_amount: 0, item_price: 0 }];
  expect(lacking.map((lack) => expenseStatusBody({ ...diesel, ...lack }, 'paid'))).toEqual([null, null]);
});
