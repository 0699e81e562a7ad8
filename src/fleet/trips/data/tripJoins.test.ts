import { collectNestedRouteRows, dedupeRoutes, filterCountableTripRoutes } from './countedRoutes';
import { groupFinanceRows, lookupRouteExpenses, lookupRouteInvoices, lookupTripExpenses } from './groupedFinanceRows';
import { buildRoutesByTripIdMap, lookupRoutesForTrip, routeBelongsToTrip } from './tripRoutes';

it('takes posted positions for no routes, and each route once', () => {
  const going = { id: 1, route_type: 'going', current_stage: 'border' };
  expect(filterCountableTripRoutes([going, { current_stage: 'border' }, { ...going }, { id: 2 }])).toEqual([
    going,
    { id: 2 },
  ]);
  expect(dedupeRoutes([{}, {}])).toHaveLength(2);
});

it('puts routes under their trips, by id or by name', () => {
  const embedded = { id: 3, route_type: 'return' };
  const trips = [
    { id: 41, routes: [{ id: 1, route_type: 'going', customer_name: 'old' }] },
    { id: 42, trip_code: 'trp-7', trip_routes: [embedded] },
    { id: 43 },
  ];
  const [listed, coded, named, lost] = [
    { id: 1, trip_id: ' 41 ', route_type: 'going' },
    { id: 2, trip_id: 'TRP-7', route_type: 'going' },
    { id: 4, trip_code: 'Trp-7', route_type: 'service' },
    { id: 5, trip_id: 99, route_type: 'going' },
  ];
  const byTrip = buildRoutesByTripIdMap([listed, coded, named, lost], trips);
  expect([...byTrip]).toEqual([
    ['41', [listed]],
    ['42', [coded, named, embedded]],
    ['43', []],
  ]);
  const ofTrip = (trip: object, detail = new Map()) => lookupRoutesForTrip({ ...trip }, '42', byTrip, detail);
  expect(ofTrip({})).toEqual([coded, named, embedded]);
  expect(ofTrip({ trip_routes: [embedded] })).toEqual([embedded]);
  expect(ofTrip({ trip_routes: [embedded] }, new Map([['42', [lost]]]))).toEqual([lost]);
});

it.each([
  [{ trip: { uuid: 'A' } }, true],
  [{ trip_id: 'b', registration_number: 'T 1' }, false],
  [{ registration_number: 't 1' }, true],
  [{}, false],
])('knows whether a route belongs to a trip: %j', (route, belongs) => {
  expect(routeBelongsToTrip(route, { id: 'a', truck: { registration_number: 'T 1' } })).toBe(belongs);
});

it('reads routes out of replies of any shape, but not endlessly deep', () => {
  const route = { id: 1 };
  expect(collectNestedRouteRows({ data: { trip: { routes: [route, 'x'] } } })).toEqual([route]);
  expect(collectNestedRouteRows({ data: { data: { data: { data: { routes: [route] } } } } })).toEqual([]);
});

describe('the expenses of a route', () => {
  const going = { uuid: '7', trip_id: 41, route_type: 'going', customer_id: 'c' };
  const back = { uuid: '8', trip_id: 41, route_type: 'return', customer_id: 'c' };

  it.each([
    ['by id', { route_id: 7 }, going],
    ['by leg', { route: { ...going, uuid: 'other' } }, going],
    ['by trip and direction', { trip_id: 41, route_type: 'Going' }, going],
    ['not by another number', { trip_id: 41, route_type: 'going', route_number: 2 }, { ...going, route_number: 1 }, 0],
    ['not with another direction', { trip_id: 41, route_type: 'going' }, back, 0],
    ['not when they name another route', { trip_id: 41, route_type: 'return', route_id: 9 }, back, 0],
    ['not for a service', { trip_id: 41, route_type: 'service' }, { ...going, route_type: 'service' }, 0],
  ])('are found %s', (_case, expense, route, count = 1) => {
    expect(lookupRouteExpenses(groupFinanceRows([expense]), route)).toHaveLength(count);
  });

  it('count once for the trip, beside those that name only the trip', () => {
    const [ofRoute, ofTrip] = [{ route_id: 7, trip_id: 41 }, { trip_id: 41 }];
    expect(lookupTripExpenses(groupFinanceRows([ofTrip, ofRoute]), '41', [going, back])).toEqual([ofRoute, ofTrip]);
  });
});

it.each([
  ['the same id', { id: 1, invoice_id: 5, invoice_number: 'INV-9' }],
  ['the same number', { id: 1, invoice_number: 'inv-9' }],
  ['it inside', { id: 1, invoice: { id: 5 } }],
])('counts an invoice once when the route carries %s', (_case, route) => {
  const listed = { id: 5, route_id: 1, invoice_number: 'INV-9', total_amount: 100 };
  expect(lookupRouteInvoices(groupFinanceRows([listed]), route)).toEqual([listed]);
  // The invoice also counts once if it doesn't say which route it bills.
  const unlinked = { ...listed, route_id: null };
  expect(lookupRouteInvoices(groupFinanceRows([unlinked]), route)).toEqual([unlinked]);
});

it('shows the invoice that only the route knows of', () => {
  const none = groupFinanceRows([]);
  expect(lookupRouteInvoices(none, { id: 1, invoice_number: 'INV-9' })).toEqual([
    { invoice_number: 'INV-9', route_id: '1' },
  ]);
  expect(lookupRouteInvoices(none, { id: 1, invoice_number: 'N/A' })).toEqual([]);
});
