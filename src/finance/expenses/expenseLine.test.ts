import { readExpenseQtyPriceTotal } from '@/records/expenses/expenseAmounts';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';

import { patchExpenseDraftQtyPriceTotal, validateRouteExpenseFields } from './expenseLine';
import { allocateExpenseAcrossRoutes } from './expenseSplit';

const EMPTY = { item_number: '1', item_price: '', amount: '' };

/** Each entry is [field, text], typed one after another. */
function type(allowDecimals: boolean, ...entries: readonly (readonly [keyof typeof EMPTY, string])[]) {
  return Object.values(
    entries.reduce((line, [field, text]) => patchExpenseDraftQtyPriceTotal(line, field, text, allowDecimals), EMPTY),
  );
}

it('keeps quantity, unit price and amount in step', () => {
  expect(type(false, ['item_number', '2'], ['amount', '15000'])).toEqual(['2', '7,500', '15,000']);
  expect(type(false, ['item_number', '2'], ['amount', '15000'], ['item_number', '3'])).toEqual([
    '3',
    '7,500',
    '22,500',
  ]);
  expect(type(true, ['item_number', '150.5'], ['item_price', '3,000'])).toEqual(['150.5', '3,000', '451,500']);
  // Digits after a decimal point are ignored, and a cleared quantity stays empty until the user types a new one.
  expect(type(false, ['amount', '50,000.5'])).toEqual(['1', '50,000', '50,000.']);
  expect(type(false, ['amount', '500'], ['item_number', ''])).toEqual(['', '500', '500']);
});

const LINE = {
  route_id: '11111111-1111-4111-8111-111111111111',
  expense_type_id: 'T',
  expense_type_query: 'Tyres',
  item_number: '1',
  item_price: '500',
  amount: '500',
  expense_date: '2026-03-01',
};

it.each([
  [{}, {}],
  [{ expense_type_query: 'Diesel (litres)', item_number: '150.5', item_price: '3,000', amount: '451,500' }, {}],
  [
    { expense_type_query: 'Oilfield', item_number: '2.5' },
    { item_number: 'Quantity must be a positive whole number.' },
  ],
  [{ item_number: '3', item_price: '3333', amount: '10000' }, { amount: 'Amount must equal quantity × unit price.' }],
  [{ item_number: '2', amount: '' }, { amount: 'Amount must be a positive whole number.' }],
  [
    { route_id: 'Dar', expense_date: '1.3.2026' },
    { route_id: 'Chagua route kutoka orodha.', expense_date: 'Use YYYY-MM-DD.' },
  ],
])('checks %j', (fields, errors) => {
  expect(validateRouteExpenseFields({ ...LINE, ...fields }, { requireRoute: true })).toEqual(errors);
});

it('splits an amount without losing a shilling', () => {
  expect([splitAmountAcrossCount(10, 4), splitAmountAcrossCount(2, 3), splitAmountAcrossCount(5, 0)]).toEqual([
    [3, 3, 2, 2],
    [1, 1, 0],
    [],
  ]);
  expect(allocateExpenseAcrossRoutes({ amount: 100_000, routeCount: 3, currency: 'usd' }).note).toBe(
    'Split USD 33,333–33,334. Allocated total USD 100,000 equals the expense.',
  );
});

it('reads the full amount of a partly paid expense, and its litres as they were booked', () => {
  const expense = { total_amount: 100_000, paid_amount: 40_000, unpaid_amount: 60_000, item_number: '250.5' };
  expect(readExpenseQtyPriceTotal(expense)).toEqual({ qty: 250.5, unitPrice: 399, total: 100_000 });
});
