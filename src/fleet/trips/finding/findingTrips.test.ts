/*
 * Pins down how trips are searched, filtered, sorted and described, with fixed rows and a fixed
 * clock instead of a server or a screen. Most filter cases go through one helper, which runs the
 * real customer haystack and truck matching too, so a change in either can fail them. The later
 * tests call the query, truck and text functions directly.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';

import {
  buildTripFilterQuery,
  filterTrips,
  INITIAL_TRIP_FILTERS,
  type TripFilters,
  type TripSearchData,
} from './tripFilters';
import { buildTripCustomerSearchHaystackByTripId, trucksMatchingTripSearch } from './tripSearch';
import { formatRouteCardInvoiceSummary, formatTripGoReturnCustomerLine } from './tripSummaries';

/**
 * Each row takes another path: "reopened" counts as open, "not_started" is neither open nor
 * closed, and the dates sit in different fields. Trip 2 is filtered by its trip_date of 14 March
 * but sorted by its created_at of 20 March.
 */
const TRIPS: readonly JsonRecord[] = [
  { id: 1, trip_number: '1041', status: 'open', registration_number: 'T 123 ABC', created_at: '2026-03-01T10:00:00' },
  { id: 2, trip_number: '7', status: 'reopened', trip_date: '2026-03-14', created_at: '2026-03-20' },
  { id: 3, trip_number: '8', status: 'closed', date: '2026-02-28' },
  { id: 4, trip_number: '9', status: 'not_started' },
];
/**
 * Months count from 0, so this is 15 March 2026 at 9:00 on the device. The month filter then runs
 * from 2026-03-01 to 2026-03-15.
 */
const NOW = new Date(2026, 2, 15, 9);
const ALL = { statusFilter: 'all' } as const;

/**
 * Returns the found ids in order, joined by commas, and the total before filtering. Only trip 3
 * has a route, so "Ziwa 41 Foods" can be found through that trip alone.
 */
function found(filters: Partial<TripFilters>, more: Partial<TripSearchData> = {}) {
  const routes = new Map([['3', [{ customer_id: 'c' }]]]);
  const sources = {
    trips: TRIPS,
    trucks: [{ id: 't', registration_number: 'T 123 ABC' }],
    truckSearchTrips: [],
    customerHaystacks: buildTripCustomerSearchHaystackByTripId(routes, new Map([['c', 'Ziwa 41 Foods']])),
    ...more,
  };
  const { trips, total } = filterTrips({ ...INITIAL_TRIP_FILTERS, ...filters }, sources, NOW);
  return [trips.map(({ id }) => id).join(), total];
}

// The search for 41 finds trip 1 by its number 1041 and trip 3 by its customer. Trip 4 has no
// date, so it sorts as time 0 and comes first among the oldest.
it.each<readonly [Partial<TripFilters>, string]>([
  [{}, '2,1'],
  [{ statusFilter: 'closed' }, '3'],
  [{ ...ALL, sortOrder: 'oldest' }, '4,3,1,2'],
  [{ ...ALL, dateRange: 'month' }, '2,1'],
  [{ ...ALL, dateRange: 'today' }, ''],
  // Trip 4 has no date, so every date range leaves it out.
  [{ ...ALL, dateRange: 'custom' }, '2,1,3'],
  [{ ...ALL, dateRange: 'custom', dateFrom: '2026-03-01', dateTo: '2026-03-01' }, '1'],
  [{ ...ALL, dateRange: 'custom', dateFrom: '2026-02-28', dateTo: '2026-02-28' }, '3'],
  [{ ...ALL, searchText: ' 41 ' }, '1,3'],
  [{ ...ALL, searchText: 't123abc' }, '1'],
  [{ ...ALL, searchText: 'ZIWA41' }, '3'],
])('finds trips by %j', (filters, ids) => {
  expect(found(filters)).toEqual([ids, TRIPS.length]);
});

it('finds all trips of the truck that the search names, old ones too, beside whatever else holds the text', () => {
  const truckSearchTrips = [50, 51].map((id) => ({ id, truck_id: 't', status: id === 50 ? 'open' : 'closed' }));
  // The total is 6 because the 4 loaded trips and the 2 of the truck are merged before filtering.
  // Trip 51 is closed, so the open filter still drops it although its truck is named.
  expect(found({ searchText: 't123' }, { truckSearchTrips })).toEqual(['1,50', 6]);
  expect(found({ ...ALL, searchText: 'ziwa' }, { truckSearchTrips })).toEqual(['3', 6]);
  const trucks = [{ id: 't', registration_name: 'Ziwa Foods' }];
  // Here the truck bears the name too, so trips 50 and 51 match by truck_id alone, without any
  // text of their own.
  expect(found({ ...ALL, searchText: 'ziwa' }, { truckSearchTrips, trucks })).toEqual(['3,50,51', 6]);
});

it('asks the server for the same trips', () => {
  expect(buildTripFilterQuery(INITIAL_TRIP_FILTERS)).toBe('status=open&sort=newest&dateRange=all&from=&to=&q=');
  expect(buildTripFilterQuery({ ...INITIAL_TRIP_FILTERS, searchText: 'T 1&' })).toMatch(/&q=T\+1%26$/);
});

it('takes the two trucks that a search means most surely', () => {
  const id = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
  const trucks = ['T 1234', 'X T 123', 'T 123'].map((plate) => ({ id: plate, registration_number: plate }));
  const named = (query: string) => trucksMatchingTripSearch([...trucks, { id }], query).map((truck) => truck.id);
  // "T 123" is an exact match and scores 90. "T 1234" and "X T 123" both score 60, so the list
  // order decides which of them takes the second place.
  expect(named('t123')).toEqual(['T 123', 'T 1234']);
  expect(named(id.toUpperCase())).toEqual([id]);
  expect(named('t')).toEqual([]);
});

const route = (route_type: string, customer_name: string) => ({ route_type, customer_name });

// In the second case the first going route has no customer, and a later going route doesn't stand
// in for it. Both ways stay empty, so the line lists the customers of all routes instead.
it.each([
  [[route('going', 'A'), route('back', 'B')], 'GOING: A · RETURN: B'],
  [[route('going', ''), route('going', 'B'), route('service', 'C')], 'Customer: B · C'],
  [[{ route_type: 'going', customer_id: 'c' }], 'GOING: Ziwa Foods'],
  [[], ''],
])('names the customers of a trip: %j', (routes, line) => {
  expect(formatTripGoReturnCustomerLine(routes, new Map([['c', 'Ziwa Foods']]))).toBe(line);
});

// The second invoice has no type, but 0 shillings and 200 dollars make it a dollar invoice. Its
// missing unpaid amount reads as 0.
it.each([
  [
    { invoice_number: 'INV-9', invoice_type: 'usd', total_amount_usd: 1500, unpaid_amount_usd: 500 },
    'USD 1,500',
    'USD 500',
  ],
  [{ invoice_number: 'INV-9', total_amount: 0, total_amount_usd: 200 }, 'USD 200', 'USD 0'],
  [{ invoice_number: 'INV-9', total_amount: '2,500,000' }, 'TZS 2,500,000', 'TZS 0'],
])('says what a route was billed: %j', (invoice, amount, balance) => {
  const { invoiceDetail } = formatRouteCardInvoiceSummary({}, [invoice]);
  expect(invoiceDetail).toBe(`#INV-9 · Amt ${amount} · Bal ${balance}`);
});

it('says whether a route without an invoice needs one', () => {
  const details = ['return', 'service'].map((type) => formatRouteCardInvoiceSummary(route(type, ''), []).invoiceDetail);
  expect(details).toEqual(['— (required)', '—']);
});
