import type { JsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../../test/fastForward';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';
import { stripFigures } from '../finding/tripStrip';
import { createTripsDesk, type TripsDesk, tripsOnScreen } from './tripsDesk';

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

async function openDesk(): Promise<TripsDesk> {
  const desk = createTripsDesk('token');
  close = desk.start();
  await settle();
  return desk;
}

/** An answer that arrives only when the test calls `release`. */
function later(answer: Answer) {
  let release = () => {};
  const coming = new Promise<Answer>((resolve) => {
    release = () => resolve(answer);
  });
  return { answering: () => coming, release };
}

const tripIds = (desk: TripsDesk) => desk.read().lists.trips.map(({ id }) => id);

it('keeps what a load could not read, on the screen and on the device', async () => {
  answers['/customers'] = rows({ id: 'c' });
  await openDesk();
  close();
  answers = { '/trips': rows(TRIP, { id: 42 }), '/customers': REFUSED };
  const desk = await openDesk();
  expect([tripIds(desk), desk.read().lists.customers]).toEqual([[41, 42], [{ id: 'c' }]]);

  answers['/trips'] = OFFLINE;
  await fastForward(desk.load('refresh'));
  expect(desk.read()).toMatchObject({ loadPhase: 'cached', loadError: expect.stringMatching(/^Showing last saved/) });
  close();
  const next = await openDesk();
  expect([tripIds(next), next.read().lists.customers]).toEqual([[41, 42], [{ id: 'c' }]]);
});

it('loads the trips beyond the first page', async () => {
  const trips = Array.from({ length: 801 }, (_, index) => ({ ...TRIP, id: index + 1 }));
  answerRequests(({ url }) => {
    const offset = Number(/offset=(\d+)/.exec(url)?.[1] ?? 0);
    return url.includes('/trips?limit=800') ? rows(...trips.slice(offset, offset + 800)) : rows();
  });
  expect(tripIds(await openDesk())).toHaveLength(801);
});

it('shows the first trips while all are on their way, and counts nothing from them', async () => {
  const all = later(rows(TRIP, { id: 42, status: 'open' }));
  answerRequests(({ url }) =>
    url.includes('/trips?limit=20&') ? rows(TRIP) : url.includes('/trips?') ? all.answering() : rows(),
  );
  const desk = await openDesk();
  const openTrips = () => stripFigures(desk.read(), desk.derived)['Open Trips: '];
  expect([tripsOnScreen(desk), openTrips()]).toEqual([[TRIP], '—']);
  all.release();
  await settle();
  expect(openTrips()).toBe('2');
});

it('reads after a change what it changed, and the lists of the forms when somebody asks for all', async () => {
  const desk = await openDesk();
  const asksForDrivers = async (reading: Promise<void>) => {
    const before = sentRequests.length;
    await fastForward(reading);
    return sentRequests.slice(before).some(({ url }) => url.includes('/employees'));
  };
  expect(await asksForDrivers(desk.tripChanged(TRIP))).toBe(false);
  expect(await asksForDrivers(desk.load('refresh'))).toBe(true);
});

it('ignores an older load once a newer one has brought its trips', async () => {
  const desk = await openDesk();
  const slow = later(rows({ id: 'old' }));
  answers['/trips'] = slow.answering;
  const older = desk.load('refresh');
  await settle();
  answers['/trips'] = rows({ id: 'new' });
  await fastForward(desk.load('refresh'));
  slow.release();
  await fastForward(older);
  expect(tripIds(desk)).toEqual(['new']);
  close();
  answers['/trips'] = OFFLINE;
  expect(tripIds(await openDesk())).toEqual(['new']);
});

it('shows an opened trip as it is after a change, and forgets it with the first load after its closing', async () => {
  const desk = await openDesk();
  const routeIds = () => desk.derived.routesOf(desk.read(), TRIP).map(({ id }) => id);
  const before = later(rows({ id: 'before', route_type: 'going' }));
  answers['/trips/41'] = before.answering;
  desk.toggleTrip(TRIP);
  await settle();
  answers['/trips/41'] = rows({ id: 'after', route_type: 'going' });
  await fastForward(desk.tripChanged(TRIP));
  before.release();
  await settle();
  expect(routeIds()).toEqual(['after']);

  desk.toggleTrip(TRIP);
  await fastForward(desk.load('silent'));
  expect(routeIds()).toEqual([]);
});

it('shows only the routes of the trip, also when the server sends those of all trips', async () => {
  const [own, other] = [41, 42].map((trip_id) => ({ id: trip_id + 100, trip_id, route_type: 'going' }));
  answers['/trips/41'] = REFUSED;
  answers['/routes/trip/41'] = { data: { data: { routes: [other, own] } } };
  const desk = await openDesk();
  desk.toggleTrip(TRIP);
  await settle();
  expect(desk.derived.routesOf(desk.read(), TRIP)).toEqual([own]);
});

it('knows the money of an opened trip only from whole lists', async () => {
  // The server has more expenses than the screen loads.
  const part = Array.from({ length: 80 }, () => ({ id: String(Math.random()) }));
  answers['/expenses'] = () => rows(...part);
  const desk = await openDesk();
  const money = () => desk.derived.moneyOf(desk.read(), TRIP);
  expect(money()).toEqual({ status: 'loading' });

  answers['/expenses/trucks/7'] = REFUSED;
  desk.toggleTrip(TRIP);
  await settle();
  expect(money()).toMatchObject({ status: 'failed', message: expect.stringContaining('Not today.') });
  expect(money().value).toBeUndefined();

  answers['/expenses/trucks/7'] = rows({ id: 'e', trip_id: 41 });
  await fastForward(desk.readTripAnew(TRIP));
  expect(money().value?.expenses.rows).toHaveLength(1);
});

it('opens a trip from a notice whatever hides it, and says that it is missing only when a load has told so', async () => {
  answers['/trips'] = rows(...Array.from({ length: 50 }, (_, id) => ({ id, status: 'closed' })));
  const desk = await openDesk();
  desk.filter({ searchText: 'x', dateRange: 'today' });
  desk.openTrip('40');
  await fastForward(desk.load('refresh'));
  expect(tripsOnScreen(desk)).toHaveLength(41);

  answers['/trips'] = OFFLINE;
  desk.openTrip('77');
  await settle();
  expect(desk.read().filters.searchText).toBe('');
  answers['/trips'] = rows({ id: 77, status: 'open' });
  await fastForward(desk.load('refresh'));
  expect(desk.read().expandedTrips).toContain('77');
  desk.openTrip('78');
  await settle();
  expect(desk.read().filters.searchText).toBe('78');
});

it('reads an open trip again when only a search for its truck brings it back after a load', async () => {
  answers['/trucks'] = rows({ id: 7, registration_number: 'T 7 ABC' });
  const desk = await openDesk();
  const old = { id: 9, truck_id: 7 };
  const searchTruck = async () => {
    answers['/trips'] = rows(old);
    desk.filter({ searchText: 't 7 abc' });
    await settle();
  };
  await searchTruck();
  desk.toggleTrip(old);
  await settle();
  answers['/trips'] = rows(TRIP);
  desk.filter({ searchText: '' });
  await fastForward(desk.load('silent'));
  expect(desk.read().tripDetails.has('9')).toBe(false);
  await searchTruck();
  expect(desk.read().tripDetails.get('9')).toMatchObject({ isLoading: false });
});

it('sums up only for the filters of the moment', async () => {
  const desk = await openDesk();
  const first = later({ data: { expenseCount: 1 } });
  answers['/trips/finance-summary'] = first.answering;
  desk.filter({ searchText: 'a' });
  await settle();
  answers['/trips/finance-summary'] = { data: { expenseCount: 2 } };
  desk.filter({ searchText: 'ab' });
  expect(sentRequests.find(({ url }) => url.endsWith('q=a'))?.signal?.aborted).toBe(true);
  await settle();
  expect(desk.read().financeSummary).toEqual({ expenseCount: 2 });
});
