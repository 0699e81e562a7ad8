import {
  buildMissingInvoiceCustomerFilterOptions,
  filterMissingInvoiceDisplayRowsByCustomer,
  missingGoReturnInvoiceDisplayRows,
  tripLabelFromRouteRow,
} from './missingInvoiceRows';

it.each([
  [{ trip_number: 12 }, 'Trip - 12'],
  [{ trip_name: 'Trip 7' }, 'Trip 7'],
  [
    {
      trip_number: 'c3616679-dfdd-5e86-a0ab-e2c4c923369b',
      truck: { registration_number: 'T 1' },
      date: '2026-03-05T10:00',
    },
    'Trip - T 1 (2026-03-05)',
  ],
  [{ start_date: '2026-03-05' }, 'Trip - 2026-03-05'],
])('names the trip of %j', (route, label) => {
  expect(tripLabelFromRouteRow(route)).toBe(label);
});

it('finds the legs of a customer by id and by name', () => {
  const routes = [
    { id: 1, customer_id: 9, customer_name: 'Zeta' },
    { id: 2, customer_name: ' ACME ltd' },
    { id: 3, customer: { customer_name: 'Acme Ltd' } },
    { id: 4, customer_name: '-' },
    { customer_name: 'Without an id' },
  ];
  const customers = [{ id: 5, name: 'Acme Ltd', phone_number: '0700', email: 'a@b.test' }];
  expect(buildMissingInvoiceCustomerFilterOptions(routes, customers)).toEqual([
    { id: '__all__', label: 'All customers' },
    { id: '5', label: 'Acme Ltd', subtitle: '0700 · a@b.test' },
    { id: 'name:acme ltd', label: 'ACME ltd' },
    { id: 'name:without an id', label: 'Without an id' },
    { id: '9', label: 'Zeta' },
  ]);
  const rows = missingGoReturnInvoiceDisplayRows(routes);
  const legsOf = (id: string) =>
    filterMissingInvoiceDisplayRowsByCustomer(rows, id, '__all__', new Map([['5', 'acme ltd']])).map(
      (row) => row.routeId,
    );
  expect(['__all__', '5', 'name:acme ltd', '9'].map(legsOf)).toEqual([
    ['1', '2', '3', '4'],
    ['2', '3'],
    ['2', '3'],
    ['1'],
  ]);
});
