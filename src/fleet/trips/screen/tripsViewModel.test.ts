import type { JsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../../test/fastForward';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';
import { buildTripSummaryFigures, formatMissingInvoiceCount } from '../finding/tripSummaryFigures';
import { createTripsViewModel, getVisibleTrips, type TripsViewModel } from './tripsViewModel';

type Answering = Answer | (() => Answer | Promise<Answer>);

const OFFLINE = new TransportFailure('ERR_NETWORK', 'Network Error');
const REFUSED = { status: 400, data: { message: 'Not today.' } };
const TRIP = { id: 41, truck_id: 7, status: 'open' };

/** The server's answers by their address. All other addresses return an empty list. */
let answers: Record<string, Answering> = {};
let close = () => {};

beforeAll(() => {
  jest.useFakeTimers();
});
beforeEach(() => {
  longTexts.clear();
  answers = { '/trips': rows(TRIP) };
  answerRequests(({ url }) => {
    const answer = answers[pathOf(url)] ?? rows();
    return typeof answer === 'function' ? answer() : answer;
  });
});
afterEach(() => close());

function rows(...data: readonly JsonRecord[]): Answer {
  return { data: { success: true, data } };
}

function pathOf(url: string): string {
  return new URL(url, 'https://company.example').pathname.replace(/^.*\/api(?=\/)/, '');
}

const settle = () => jest.advanceTimersByTimeAsync(60_000);

async function openViewModel(): Promise<TripsViewModel> {
  const viewModel = createTripsViewModel('token');
  close = viewModel.start();
  await settle();
  return viewModel;
}

/** An answer that arrives only when the test calls `release`. */
function later(answer: Answer) {
  let release = () => {};
  const coming = new Promise<Answer>((resolve) => {
    release = () => resolve(answer);
  });
  return { answering: () => coming, release };
}

const tripIds = (viewModel: TripsViewModel) => viewModel.read().lists.trips.map(({ id }) => id);

it('keeps what a load could not read, on the screen and on the device', async () => {
  answers['/customers'] = rows({ id: 'c' });
  await openViewModel();
  close();
  answers = { '/trips': rows(TRIP, { id: 42 }), '/customers': REFUSED };
  const viewModel = await openViewModel();
  expect([tripIds(viewModel), viewModel.read().lists.customers]).toEqual([[41, 42], [{ id: 'c' }]]);

  answers['/trips'] = OFFLINE;
  await fastForward(viewModel.load('refresh'));
  expect(viewModel.read()).toMatchObject({
    loadPhase: 'cached',
    loadError: expect.stringMatching(/^Showing last saved/),
  });
  close();
  const next = await openViewModel();
  expect([tripIds(next), next.read().lists.customers]).toEqual([[41, 42], [{ id: 'c' }]]);
});

it('loads all trips and invoices, and so knows which routes need an invoice', async () => {
  const records = Array.from({ length: 1001 }, (_, index) => ({ ...TRIP, id: index + 1 }));
  answerRequests(({ url }) => {
    const [, path = '', limit] = /\/(trips|invoices)\?limit=(\d+)/.exec(url) ?? [];
    const offset = Number(/offset=(\d+)/.exec(url)?.[1] ?? 0);
    return path ? rows(...records.slice(offset, offset + Number(limit))) : rows();
  });
  const viewModel = await openViewModel();
  expect(tripIds(viewModel)).toHaveLength(1001);
  expect(formatMissingInvoiceCount(viewModel.read(), viewModel.derived)).toBe('0 / 0');
});

it('shows the first trips while all are on their way, and counts nothing from them', async () => {
  const all = later(rows(TRIP, { id: 42, status: 'open' }));
  answerRequests(({ url }) =>
    url.includes('/trips?limit=20&') ? rows(TRIP) : url.includes('/trips?') ? all.answering() : rows(),
  );
  const viewModel = await openViewModel();
  const openTrips = () => buildTripSummaryFigures(viewModel.read(), viewModel.derived)['Open Trips: '];
  expect([getVisibleTrips(viewModel), openTrips()]).toEqual([[TRIP], '—']);
  all.release();
  await settle();
  expect(openTrips()).toBe('2');
});

it('reads after a change what it changed, and the lists of the forms when somebody asks for all', async () => {
  const viewModel = await openViewModel();
  const asksForDrivers = async (reading: Promise<void>) => {
    const before = sentRequests.length;
    await fastForward(reading);
    return sentRequests.slice(before).some(({ url }) => url.includes('/employees'));
  };
  expect(await asksForDrivers(viewModel.tripChanged(TRIP))).toBe(false);
  expect(await asksForDrivers(viewModel.load('refresh'))).toBe(true);
});

it('ignores an older load once a newer one has brought its trips', async () => {
  const viewModel = await openViewModel();
  const slow = later(rows({ id: 'old' }));
  answers['/trips'] = slow.answering;
  const older = viewModel.load('refresh');
  await settle();
  answers['/trips'] = rows({ id: 'new' });
  await fastForward(viewModel.load('refresh'));
  slow.release();
  await fastForward(older);
  expect(tripIds(viewModel)).toEqual(['new']);
  close();
  answers['/trips'] = OFFLINE;
  expect(tripIds(await openViewModel())).toEqual(['new']);
});

it('shows an opened trip as it is after a change, and forgets it with the first load after its closing', async () => {
  const viewModel = await openViewModel();
  const routeIds = () => viewModel.derived.routesOf(viewModel.read(), TRIP).map(({ id }) => id);
  const before = later(rows({ id: 'before', route_type: 'going' }));
  answers['/trips/41'] = before.answering;
  viewModel.toggleTrip(TRIP);
  await settle();
  answers['/trips/41'] = rows({ id: 'after', route_type: 'going' });
  await fastForward(viewModel.tripChanged(TRIP));
  before.release();
  await settle();
  expect(routeIds()).toEqual(['after']);

  viewModel.toggleTrip(TRIP);
  await fastForward(viewModel.load('silent'));
  expect(routeIds()).toEqual([]);
});

it('shows only the routes of the trip, also when the server sends those of all trips', async () => {
  const [own, other] = [41, 42].map((trip_id) => ({ id: trip_id + 100, trip_id, route_type: 'going' }));
  answers['/trips/41'] = REFUSED;
  answers['/routes/trip/41'] = { data: { data: { routes: [other, own] } } };
  const viewModel = await openViewModel();
  viewModel.toggleTrip(TRIP);
  await settle();
  expect(viewModel.derived.routesOf(viewModel.read(), TRIP)).toEqual([own]);
});

it('knows the money of an opened trip only from whole lists', async () => {
  // The server has more expenses than the screen loads.
  const part = Array.from({ length: 80 }, () => ({ id: String(Math.random()) }));
  answers['/expenses'] = () => rows(...part);
  const viewModel = await openViewModel();
  const money = () => viewModel.derived.moneyOf(viewModel.read(), TRIP);
  expect(money()).toEqual({ status: 'loading' });

  answers['/expenses/trucks/7'] = REFUSED;
  viewModel.toggleTrip(TRIP);
  await settle();
  expect(money()).toMatchObject({ status: 'failed', message: expect.stringContaining('Not today.') });
  expect(money().value).toBeUndefined();

  answers['/expenses/trucks/7'] = rows({ id: 'e', trip_id: 41 });
  await fastForward(viewModel.readTripAnew(TRIP));
  expect(money().value?.expenses.rows).toHaveLength(1);
});

it('opens a trip from a notice whatever hides it, and says that it is missing only when a load has told so', async () => {
  answers['/trips'] = rows(...Array.from({ length: 50 }, (_, id) => ({ id, status: 'closed' })));
  const viewModel = await openViewModel();
  viewModel.filter({ searchText: 'x', dateRange: 'today' });
  viewModel.openTrip('40');
  await fastForward(viewModel.load('refresh'));
  expect(getVisibleTrips(viewModel)).toHaveLength(41);

  answers['/trips'] = OFFLINE;
  viewModel.openTrip('77');
  await settle();
  expect(viewModel.read().filters.searchText).toBe('');
  answers['/trips'] = rows({ id: 77, status: 'open' });
  await fastForward(viewModel.load('refresh'));
  expect(viewModel.read().expandedTrips).toContain('77');
  viewModel.openTrip('78');
  await settle();
  expect(viewModel.read().filters.searchText).toBe('78');
});

it('reads an open trip again when only a search for its truck brings it back after a load', async () => {
  answers['/trucks'] = rows({ id: 7, registration_number: 'T 7 ABC' });
  const viewModel = await openViewModel();
  const old = { id: 9, truck_id: 7 };
  const searchTruck = async () => {
    answers['/trips'] = rows(old);
    viewModel.filter({ searchText: 't 7 abc' });
    await settle();
  };
  await searchTruck();
  viewModel.toggleTrip(old);
  await settle();
  answers['/trips'] = rows(TRIP);
  viewModel.filter({ searchText: '' });
  await fastForward(viewModel.load('silent'));
  expect(viewModel.read().tripDetails.has('9')).toBe(false);
  await searchTruck();
  expect(viewModel.read().tripDetails.get('9')).toMatchObject({ isLoading: false });
});

it('sums up only for the filters of the moment', async () => {
  const viewModel = await openViewModel();
  const first = later({ data: { expenseCount: 1 } });
  answers['/trips/finance-summary'] = first.answering;
  viewModel.filter({ searchText: 'a' });
  await settle();
  answers['/trips/finance-summary'] = { data: { expenseCount: 2 } };
  viewModel.filter({ searchText: 'ab' });
  expect(sentRequests.find(({ url }) => url.endsWith('q=a'))?.signal?.aborted).toBe(true);
  await settle();
  expect(viewModel.read().financeSummary).toEqual({ expenseCount: 2 });
});
