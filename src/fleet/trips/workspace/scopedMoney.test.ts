import { formatScopedMoney, routeExpenseTotal, tripRouteLinkedTotal, withLoadedRouteExpenses } from './scopedMoney';

const money = (amount: number) => `TZS ${amount}`;

it.each([
  [{ expense_count: 0 }, undefined, 'TZS 0'],
  [{ expense_count: 2 }, undefined, 'Totals incomplete'],
  [{ total_route_expenses: '1,500' }, undefined, 'Totals incomplete'],
  [{ expenseTotal: '1500' }, undefined, 'TZS 1500'],
  [{ expense_count: 2 }, [{ total_amount: 'x', amount: 5 }, { amount: '7' }], 'TZS 12'],
])('shows what a route has cost, or that this is not known: %j', (route, expenses, text) => {
  expect(formatScopedMoney(routeExpenseTotal(route, expenses), money)).toBe(text);
});

const unknown = { workspaceReady: false, loading: false };

it.each([
  [{ ...unknown, error: true, workspaceReady: true, recordedExpenses: 5 }, 'Totals unavailable — retry'],
  [{ ...unknown, workspaceReady: true, recordedExpenses: 5 }, 'TZS 5'],
  [{ ...unknown, loading: true, routeRows: [{ total_route_expenses: 5 }] }, 'Loading…'],
  [{ ...unknown, routeRows: [{ total_route_expenses: 5 }, { expense_count: 0 }] }, 'TZS 5'],
  // Two expenses without a total make the trip's total unknown.
  [{ ...unknown, routeRows: [{ total_route_expenses: 5 }, { expense_count: 2 }] }, 'Totals incomplete'],
  [{ ...unknown, routeRows: [{ expense_count: 2 }], lookedUpCount: 2, lookedUpAmount: 9 }, 'TZS 9'],
  [{ ...unknown, lookedUpCount: 0, lookedUpAmount: 0 }, 'Totals incomplete'],
])('shows what a trip has cost, or why that is not known: %j', (input, text) => {
  expect(formatScopedMoney(tripRouteLinkedTotal(input), money)).toBe(text);
});

it('fills in a route’s total from the server, else from its expenses once all are there', () => {
  const expenses = [{ amount: 4 }, { amount: 5 }];
  expect(withLoadedRouteExpenses({}, expenses, true, { expenseTotal: 7 })).toMatchObject({ total_route_expenses: 7 });
  expect(withLoadedRouteExpenses({}, expenses, true)).toEqual({ total_route_expenses: 9, expense_count: 2 });
  expect(withLoadedRouteExpenses({}, expenses, false)).toEqual({});
});
