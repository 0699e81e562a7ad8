/*
 * Checks how a truck and a month give a day, and how a truck and a day give a route, on a small
 * set of routes and trips.
 */
import {
  emptySupplierExpenseBatchLine,
  resolveExpenseDateForTruckSelection,
  resolveRouteForBatchExpenseLine,
} from './expenseBatchLines';

const way = { truck_id: 'a1', truck_registration_number: 'T 123 ABC', status: 'closed' };
const routes = [
  { ...way, id: 'service', route_type: 'service', start_date: '2026-03-20', end_date: '2026-03-21', trip_id: 'A' },
  { ...way, id: 'going', route_type: 'going', start_date: '2026-03-03', end_date: '2026-03-06', trip_id: 'B' },
  { ...way, id: 'other', truck_id: 'b2', truck_registration_number: 'T 9 Z', start_date: '2026-04-01', trip_id: 'C' },
];
const trips = [
  { ...way, id: 'A', start_date: '2026-03-20' },
  { ...way, id: 'B', start_date: '2026-03-03' },
  { ...way, id: 'D', trip_date: '2026-02-11' },
];
/**
 * Trips A and B have routes that point to them through `trip_id`, while D has none.
 */
const ways = { routes, trips };

it('gives a truck the day on which it set out in the month, and no day of another month', () => {
  const dayIn = (month: string) => resolveExpenseDateForTruckSelection({ id: 'a1', label: 'T 123 ABC' }, month, ways);
  // March has a route, February just trip D, and the April route belongs to truck b2. "2026-4" is
  // no complete month, so the truck's best route decides.
  expect(['2026-03', '2026-02', '2026-04', '2026-4'].map(dayIn)).toEqual([
    '2026-03-03',
    '2026-02-11',
    '',
    '2026-03-03',
  ]);
});

it('posts a day between two ways on a way of the trip that the truck began last in that month', () => {
  const line = { ...emptySupplierExpenseBatchLine(), truck_filter_id: 'a1', truck_query: 'T 123 ABC' };
  const routeOn = (expense_date: string) => resolveRouteForBatchExpenseLine({ ...line, expense_date }, ways)?.routeId;
  // The 5th lies within `going`. The 12th lies in no route, so trip A leads to `service`. Trip D
  // has no route, and "12/3" is no ISO date.
  expect(['2026-03-05', '2026-03-12', '2026-02-12', '12/3'].map(routeOn)).toEqual([
    'going',
    'service',
    undefined,
    undefined,
  ]);
});
