import {
  type EndpointFlags,
  endpointIsMonthlyExpenseList,
  isBalanceTransferLikeEndpoint,
  readEndpointFlags,
  truckOwnerBlockedCompanyList,
} from './endpointFlags';

it.each<[endpoint: string, yes: readonly (keyof EndpointFlags)[], no: readonly (keyof EndpointFlags)[]]>([
  ['/transactions/?x=1', ['isTransactionsListExact', 'isMoneyListEndpoint'], []],
  ['/users/?x=1', [], ['isUsersEndpoint']],
  [' /Users?x=1/ ', ['isUsersEndpoint'], []],
  ['/trucks/', ['isTrucksEndpoint'], []],
  ['/trucks?include_finance=1', [], ['isTrucksEndpoint']],
  ['/expenses/suppliers/12', ['isMoneyListEndpoint'], ['isRouteExpensesEndpoint', 'isExpenseLikeEndpoint']],
  [
    '/reports/truck-indirect-expenses',
    ['isIndirectExpensesEndpoint', 'isExpenseLikeEndpoint', 'isMoneyListEndpoint'],
    ['isRouteExpensesEndpoint'],
  ],
  ['/monthly-expenses', ['isIndirectExpensesEndpoint'], ['isRouteExpensesEndpoint']],
  ['/reports/expenses?mode=expense_type_export', ['isFinancialExpenseExport', 'isRouteExpensesEndpoint'], []],
  ['/tracking-summaries', ['isTrackingSummariesEndpoint'], ['isTrackingEndpoint', 'isTripLikeEndpoint']],
  ['/reports/stocks', [], ['isStocksEndpoint']],
  ['/customers', ['usesListDateFilter'], ['isMoneyListEndpoint']],
])('knows what %s is', (endpoint, yes, no) => {
  const flags = readEndpointFlags(endpoint);
  expect(yes.filter((name) => flags[name] !== true)).toEqual([]);
  expect(no.filter((name) => flags[name] !== false)).toEqual([]);
});

it('reads an endpoint as each question needs it', () => {
  expect(
    ['/Balance_Transfers/', '/balance-transfers?q=x', '/x?q=balance-transfer'].map(isBalanceTransferLikeEndpoint),
  ).toEqual([true, true, false]);
  expect(['/monthly-expense-payments/4', '/monthly-expenses/'].map(endpointIsMonthlyExpenseList)).toEqual([
    false,
    true,
  ]);
});

it.each([
  ['/reports/truck-owners/9', false],
  ['/reports/truck-owners-x', true],
  ['/invoices/owners/all/7', false],
  ['/invoices/owners/all/7/?status=open', false],
  ['/invoices/owners/all/71', true],
  ['/invoices/owners/all', true],
])('keeps a truck owner from %s: %s', (endpoint, blocked) => {
  expect(truckOwnerBlockedCompanyList('truck_owner', endpoint, '7')).toBe(blocked);
  expect(truckOwnerBlockedCompanyList('accountant', endpoint)).toBe(false);
});
