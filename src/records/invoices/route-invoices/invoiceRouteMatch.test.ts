import { dateInRouteRange, matchRoutesByTruckAndDate } from './invoiceRouteMatch';

const leg = (id: string, truck_number: string, more = {}) => ({
  id,
  truck_number,
  route_type: 'going',
  status: 'closed',
  start_date: '2026-03-01',
  end_date: '2026-03-09',
  ...more,
});

const LEGS = [
  leg('a', 'T 123 ABC', { customer_name: 'Kopa Mining' }),
  leg('b', 'T 123 ABC', { route_type: 'return', status: 'open', start_date: '2026-03-09', end_date: null }),
  leg('c', 'T 123 ABD'),
  leg('d', 'T 900 XYZ'),
  leg('e', 'T 900 XYZ', { status: 'open' }),
  leg('f', 'T 900 XYZ', { route_type: 'service' }),
];

it.each([
  ['t123abc', '2026-03-05', {}, 'a', 'a'],
  ['T 123 ABC', '2026-03-09', {}, undefined, 'bac'],
  ['T 123 ABC', '2026-03-09', { routeTypeHint: 'return' }, 'b', 'b'],
  ['T 123 ABC', '2026-03-09', { customerLabel: 'kopa' }, 'a', 'a'],
  ['T 123 ABC', '2026-03-09', { customerLabel: 'mteja' }, undefined, 'bac'],
  ['T 123 ABC', '2026-02-28', {}, undefined, ''],
  ['T 123 ABC', '2026-03-10', {}, 'b', 'b'],
  ['T 900 XYZ', '', {}, undefined, 'ed'],
  ['', '2026-03-05', {}, undefined, ''],
])('finds the leg of "%s" on "%s" with %j', (plate, date, options, id, candidates) => {
  const found = matchRoutesByTruckAndDate(LEGS, plate, date, options);
  expect([found.route?.id, found.candidates.map((route) => route.id).join('')]).toEqual([id, candidates]);
});

it('a leg with only a start spans that day', () => {
  const route = { start_date: '2026-03-05T08:00:00Z' };
  const days = ['2026-03-04', '2026-03-05', '2026-03-06', '5/3/2026'];
  expect(days.map((day) => dateInRouteRange(day, route))).toEqual([false, true, false, true]);
});
