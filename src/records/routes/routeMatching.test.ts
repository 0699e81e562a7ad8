import { buildSupplierOpenRoutePickOption } from './openRouteLabels';
import {
  expenseDateMatchesRoute,
  findBestRouteForTruckInMonth,
  findBestTripForTruckInMonth,
  truckHasRouteOrTripInMonth,
} from './routeMatching';
import { buildExpenseTruckPickOptions, newestMatchingTruckRoute } from './routePickOptions';

const id = (digit: number) => `${String(digit).repeat(8)}-7f4b-4c8e-9b1a-2f3c4d5e6f70`;
const truck = { truck_id: 'A1', truck_registration_number: 'T 123 ABC' };
const service = { ...truck, id: id(1), route_type: 'service', status: 'open', start_date: '2026-03-20' };
const closed = { ...truck, id: id(2), route_type: 'Going', status: 'closed', start_date: '2026-03-10' };
const open = { ...truck, id: id(3), route_type: 'return', status: 'Open', start_date: '2026-03-02' };
const other = { id: id(4), truck_no: 'T 999 XYZ', route_type: 'going', status: 'open', start_date: '2026-03-25' };
const routes = [service, closed, open, other];

it('prefers a way there or back, then an open one, then the newest', () => {
  const best = (rows: typeof routes) => findBestRouteForTruckInMonth('', 't123abc scania', '2026-03', rows);
  expect(best(routes)).toBe(open);
  expect(best([service, closed, other])).toBe(closed);
  expect(best([service, { ...service, start_date: '2026-03-21' }])?.start_date).toBe('2026-03-21');
});

it.each([
  ['a1', '', '2026-03', true],
  ['', '123', '2026-03', true],
  ['', '', '2026-03', false],
  ['a1', '', '2026-3', false],
  ['a1', '', '2026-04', false],
  ['b2', 'T 124', '2026-03', false],
])('finds for truck "%s" "%s" a route in %s: %p', (truckId, query, month, found) => {
  expect(truckHasRouteOrTripInMonth(truckId, query, month, routes, [])).toBe(found);
});

it('takes the newest trip of a truck, by its own day', () => {
  const trips = [
    { registration_number: 'T 123 ABC', created_at: '2026-03-02T08:00' },
    { registration_number: 'T 123 ABC', start_date: '2026-03-31T21:00:00Z' },
    { start_date: '2026-03-31' },
  ];
  expect(findBestTripForTruckInMonth('', 'T123ABC', '2026-03', trips)).toBe(trips[1]);
});

it('proposes the newest route of a truck that is still open', () => {
  expect(newestMatchingTruckRoute(routes, 'A1', '')).toMatchObject({ id: service.id, label: 'T 123 ABC' });
  expect(newestMatchingTruckRoute(routes, '', 't 123')?.subtitle).toMatch(/^SERVICE · 📅 2026-03-20 → \? · .* · Open$/);
  expect(newestMatchingTruckRoute([closed, { ...open, id: 7 }], 'A1', '')).toBeNull();
});

it('offers each truck once, with the way that it is on', () => {
  const gone = {
    ...closed,
    initial_location: 'Dar',
    invoice_number: 'HL-1',
    route_type: 'import',
    tracking_summary: { route_type: 'Going' },
  };
  expect(buildExpenseTruckPickOptions([other, gone, open, service])).toEqual([
    { id: 'a1', label: 'T 123 ABC', subtitle: '2 open routes · RETURN · 📅 2026-03-02 → ?' },
    { id: 't 999 xyz', label: 'T 999 XYZ', subtitle: 'GOING · 📅 2026-03-25 → ?' },
  ]);
  expect(buildSupplierOpenRoutePickOption({ ...gone, route_number: '7' })?.label).toBe(
    'T 123 ABC · Route 7 · GOING · Dar → — · Inv HL-1',
  );
});

it('knows whether a cost falls into a route', () => {
  expect(expenseDateMatchesRoute('2026-03-30', open)).toBe(true);
  expect(expenseDateMatchesRoute('2026-03-01', open)).toBe(false);
  expect(expenseDateMatchesRoute('2026-03-30', { ...open, end_date: '2026-03-29' })).toBe(false);
  expect(expenseDateMatchesRoute('2026-03-01', {})).toBe(false);
});
