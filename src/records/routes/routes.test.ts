import { buildRouteRowById } from './mergeRoutes';
import {
  readCustomerFromDashboardRoute,
  readInvoiceRouteCaption,
  readTruckFromDashboardRoute,
  readTruckRegistrationNameKeyFromRoute,
  readTruckRegistrationNameLabelFromRoute,
  toDashboardArray,
} from './routeRows';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

it.each([
  [
    'an empty first field ends the search',
    { truck_registration_number: '', truck: { registration_number: 'T 1' } },
    '',
  ],
  ['a name before a number', { registration_name: 'Qim', registration_number: 'T 123 ABC' }, 'Qim'],
  ['deep in the trip', { truck: 'T 5', route_trip: { truck: { truck_number: ' T 900 XYZ ' } } }, 'T 900 XYZ'],
  ['no route', null, ''],
])('reads the truck: %s', (_case, route, truck) => {
  expect(readTruckFromDashboardRoute(route)).toBe(truck);
});

it('passes over empty texts and ids where a registration name belongs', () => {
  const route = { truck_registration_name: UUID, registration_name: ' ', truck: { registration_name: 'Qim' } };
  expect(readTruckRegistrationNameLabelFromRoute(route)).toBe('Qim');
  expect(readTruckRegistrationNameKeyFromRoute(route)).toBe('Qim');
  expect(readTruckRegistrationNameKeyFromRoute({ ...route, trip: { registration_name_id: UUID } })).toBe(UUID);
  expect(readTruckRegistrationNameKeyFromRoute({})).toBe('');
});

it('joins what two lists know of one route', () => {
  const merged = buildRouteRowById([
    { id: 'r1', customer_name: 'Beta Freight', current_position_name: 'Morogoro', tracking_summary: { a: 1, b: 1 } },
    { customer_name: 'nobody' },
    { id: 'r2', status: 'open' },
    { uuid: 'r1', truck_number: 'T 123 ABC', customer: { name: '' }, trackingSummary: { b: 2 } },
    { id: 'r2', status: 'closed', remark: 'late' },
  ]);
  expect([...merged.keys()]).toEqual(['r1', 'r2']);
  expect(merged.get('r1')).toMatchObject({
    id: 'r1',
    truck_number: 'T 123 ABC',
    customer_name: 'Beta Freight',
    customer: { name: '', customer_name: 'Beta Freight' },
    current_position_name: 'Morogoro',
    tracking_summary: { a: 1, b: 2 },
    trackingSummary: { a: 1, b: 2 },
  });
  expect(merged.get('r2')).toEqual({ id: 'r2', status: 'open', remark: 'late' });
});

it('words a route for the invoice lists', () => {
  const route = { truck_number: 'T 123 ABC', route_type: 'going', customer: { name: 'Beta Freight' } };
  expect([
    readInvoiceRouteCaption(route),
    readInvoiceRouteCaption(route, '-'),
    readInvoiceRouteCaption(route, ''),
    readInvoiceRouteCaption(route, ' T 9 '),
    readInvoiceRouteCaption({}),
  ]).toEqual([
    'Lori T 123 ABC · going · mteja Beta Freight',
    'Lori T 123 ABC · going · mteja Beta Freight',
    'Lori T 123 ABC · going · mteja Beta Freight',
    'Lori T 9 · going · mteja Beta Freight',
    '',
  ]);
  expect(readCustomerFromDashboardRoute({ trip: { customer: { customer_name: 'Delta' } } })).toBe('Delta');
});

it('keeps a list as it is, without entries that are no records', () => {
  const rows = [{ id: 1 }];
  expect(toDashboardArray(rows)).toBe(rows);
  expect(toDashboardArray([null, ...rows])).toEqual(rows);
  expect(toDashboardArray({ rows })).toEqual([]);
});
