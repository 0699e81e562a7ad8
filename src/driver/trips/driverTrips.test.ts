import { driverTripNextAction, findRequestsShownByAction } from './nextAction';
import {
  driverCanActOnTrip,
  findWorkingRoute,
  pickAssignedTrip,
  pickCurrentRoute,
  pickHistoryTrips,
  readDriverTrips,
} from './tripRows';
import { buildTripStepRequest, isTripStepSaved } from './tripStep';

const trip = (id: number, trip_status: string, ...statuses: string[]) => ({
  trip_id: id,
  id: id * 10,
  trip_status,
  trip_routes: statuses.map((status, index) => ({ id: `${id}-${index + 1}`, status })),
});

it('tells the assigned trip from the history', () => {
  const rows = [
    trip(1, 'not_started'),
    { ...trip(2, 'OPEN'), current_assignment: false },
    { trip_status: '', status: 'open', id: 3 },
    trip(4, 'Open'),
    { status: 'closed' },
  ];
  const trips = readDriverTrips({ items: rows });
  const assigned = pickAssignedTrip(trips);
  expect(assigned?.id).toBe('4');
  expect(pickHistoryTrips(trips, assigned).map(({ id }) => id)).toEqual(['1', '2', '3']);
  expect(trips.map(driverCanActOnTrip)).toEqual([true, false, true, true, false]);
});

it.each([
  [['closed', 'not_complete', 'open'], '7-2', '7-3'],
  [['not_complete', 'not_started'], '7-1', '7-2'],
  [['not_complete', 'closed'], '7-1', '7-1'],
  [['closed', 'closed'], '7-2', '7-2'],
  [[], undefined, undefined],
])('works on a route that is left, of %j', (statuses, current, working) => {
  const [row = null] = readDriverTrips([trip(7, 'open', ...statuses)]);
  expect([pickCurrentRoute(row)?.id, findWorkingRoute(row)?.id]).toEqual([current, working]);
});

const request = (kind: string, status: string) => ({ ...EMPTY, kind, status });
const EMPTY = { id: '1', title: '', amount: '', shillings: null, reason: '', receipt: true };

it.each([
  ['not_started', [], [], 'trip-start', undefined],
  ['open', ['not_started'], [], 'route-start', undefined],
  ['open', ['open'], [], 'request-money', 'money'],
  ['open', [], [], 'request-money', 'money'],
  ['not_started', [], [request('service', 'send_failed'), request('diesel', 'draft')], 'continue-draft', 'service'],
  ['not_started', [], [request('diesel', 'draft'), request('x', 'Rejected_by_office')], 'review-rejected', 'requests'],
] as const)('the next step of a trip that is %s, with routes %j', (status, routes, requests, key, focus) => {
  const [assignedTrip = null] = readDriverTrips([trip(1, status, ...routes)]);
  const action = driverTripNextAction({ assignedTrip, currentRoute: pickCurrentRoute(assignedTrip), requests });
  expect([action.key, action.focus]).toEqual([key, focus]);
});

it('leads to a refusal and a failure once, and to a draft until it is sent', () => {
  const [failed, draft, refused] = [request('service', 'failed'), request('diesel', 'draft'), request('x', 'refused')];
  expect(findRequestsShownByAction({ key: 'review-rejected' }, [draft, refused])).toEqual([refused]);
  expect(findRequestsShownByAction({ key: 'continue-draft' }, [failed, draft])).toEqual([failed]);
  expect(findRequestsShownByAction({ key: 'continue-draft' }, [draft, failed])).toEqual([]);
});

it('gives each route a start of its own, and finds in the trips whether it was taken', () => {
  const [row] = readDriverTrips([trip(1, 'open', 'closed', 'not_started')]);
  if (!row) throw new Error('No trip.');
  const start = (index: number) =>
    ({ operation: 'route-start', trip: row, route: row.routes[index] ?? null, isKeyed: true }) as const;
  expect([0, 1].map((index) => buildTripStepRequest(start(index)))).toMatchObject([
    { path: '/routes/1-1/start', key: 'route-start:10:1-1' },
    { path: '/routes/1-2/start', key: 'route-start:10:1-2' },
  ]);
  expect(buildTripStepRequest({ ...start(0), operation: 'trip-start' })).toMatchObject({
    path: '/trips/1/start',
    key: 'trip-start:10',
  });
  expect(buildTripStepRequest(start(2))).toBeNull();
  expect(isTripStepSaved(start(1), [row])).toBe(false);
  expect(isTripStepSaved(start(1), readDriverTrips([trip(1, 'open', 'closed', 'open')]))).toBe(true);
});
