/*
 * Drives the dashboard loader against scripted server answers and fake time, then checks what it
 * shows, which requests it sent and what it left in device storage. A test first edits `answers`,
 * then opens the dashboard or reloads it and lets fake time pass before it looks at the result.
 * Scripted answers, recorded requests and stored texts are shared between tests, so the setup
 * before each test matters.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { writeEndListeners } from '@/core/http/trackWrite';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { longTexts } from '../../../test/platform/longTextStore';
import { createDashboardLoader, type DashboardLoader } from './dashboardLoader';
import type { DashboardRequest } from './mergedDashboardData';

const OFFLINE = new TransportFailure('ERR_NETWORK', 'Network Error');
const BROKEN = { status: 500, data: { message: 'Out of order.' } };
const FORBIDDEN = { status: 403, data: { message: 'Not for you.' } };

/** The server's answers by address. Any other address returns an empty list. */
let answers: Record<string, Answer | Promise<Answer>> = {};
let close = () => {};

beforeAll(() => {
  jest.useFakeTimers();
});
// Tests change `answers` in place and loads leave texts on the device, so both start afresh here.
beforeEach(() => {
  longTexts.clear();
  answers = {
    '/stats': rows({ total_invoices: 3, bank_balance: 1500 }),
    '/dashboard/owners/asset-values': { data: { data: { totalTrucks: 64 } } },
    '/dashboard/summary': { data: { data: { routes: { open_routes: 2, open_going: 1 } } } },
    '/routes': rows({ id: 'r1', status: 'open' }),
    '/tracking': rows({ id: 't1' }),
    '/tracking/vehicles/live': { data: { data: { vehicles: [{ id: 1, name: 'T 1', status: 'online' }] } } },
  };
  // The lookup happens at each request, so a test can change an answer after the dashboard has
  // opened.
  answerRequests(({ url }) => answers[pathOf(url)] ?? rows());
});
// The arrow function reads `close` when the test ends. Passing `close` itself would register the
// initial empty function and leave the loader running.
afterEach(() => close());

function rows(...data: readonly JsonRecord[]): Answer {
  return { data: { success: true, data } };
}

/**
 * Drops host, query and everything through `/api`: `/api/invoices?limit=5` becomes `/invoices`.
 */
function pathOf(url: string): string {
  return new URL(url, 'https://company.example').pathname.replace(/^.*\/api(?=\/)/, '');
}

/**
 * Longer than the 20 and 25 second timeouts that the slowest dashboard requests are given.
 */
const settle = () => jest.advanceTimersByTimeAsync(90_000);

/** Opens the home screen with a section that shows these lists. */
async function openDashboard(reads: readonly DashboardRequest[], role = 'admin'): Promise<DashboardLoader> {
  // The start load settles before the section opens, so the lists come from a second load of their
  // own. With empty `reads` nothing is due and no second load follows.
  const load = createDashboardLoader({ token: 'token', role });
  close = load.start();
  await settle();
  load.need(reads);
  await settle();
  return load;
}

const figures = ({ read }: DashboardLoader) => {
  const { cards, operationalCounts, tripRouteRows } = read().data;
  const { totalInvoices, openRoutes, openGoing, openReturn } = operationalCounts;
  return {
    cards: cards.map(({ title, value }) => `${title} ${value}`),
    counts: [totalInvoices, openRoutes, openGoing, openReturn],
    routes: tripRouteRows?.map(({ id }) => id),
  };
};

/**
 * The last count is null because the summary answer has no figure for open returns. The routes
 * combine a row from `/routes` with one from `/tracking`.
 */
const ALL = {
  cards: ['total invoices 3', 'bank balance TZS 1,500', 'totalTrucks 64'],
  counts: [3, 2, 1, null],
  routes: ['r1', 't1'],
};
const ROUTES: readonly DashboardRequest[] = ['routes', 'tracking', 'liveVehicles'];

it('reads a list when a part that shows it opens, and again only after a write that changes it', async () => {
  // The pattern is anchored at both ends, so `/routes/without-invoice` and
  // `/tracking/vehicles/live` don't count.
  const lists = () => sentRequests.map(({ url }) => pathOf(url)).filter((path) => /^.(routes|tracking)$/.test(path));
  const load = await openDashboard([]);
  expect(lists()).toEqual([]);
  const hide = load.need(ROUTES);
  load.need(['routes']);
  await settle();
  expect(lists()).toEqual(['/routes', '/tracking']);
  // Routes stay needed through the second `need` call, which is why the write leads to both lists
  // being read again.
  hide();
  writeEndListeners.tell('/positions/r1');
  load.need(['tracking']);
  await settle();
  expect(lists()).toEqual(['/routes', '/tracking', '/routes', '/tracking']);
  load.need(ROUTES);
  await settle();
  expect(lists()).toHaveLength(4);
});

it('keeps what a failed read brought before, on the screen and on the device, and says so', async () => {
  const load = await openDashboard(ROUTES);
  expect([figures(load), load.read().message, load.read().data.liveVehicles.length]).toEqual([ALL, '', 1]);

  Object.assign(answers, { '/stats': BROKEN, '/dashboard/summary': BROKEN, '/routes': BROKEN, '/tracking': rows() });
  await fastForward(load.reload());
  // The empty tracking answer succeeded, so it removes `t1`. The failed routes request leaves `r1`
  // in place.
  const kept = { ...ALL, routes: ['r1'] };
  expect([figures(load), load.read().message]).toEqual([kept, 'Some checks did not refresh.']);

  close();
  answerRequests();
  const next = await openDashboard(ROUTES);
  expect([figures(next), next.read().message]).toEqual([kept, expect.stringMatching(/^Showing last saved data/)]);
});

it('is silent about what the role may not read, and knows no count of it', async () => {
  Object.assign(answers, { '/stats': FORBIDDEN, '/balance-transfers': { status: 404, data: {} } });
  const load = await openDashboard(['truckOwners', 'balance-transfer'], 'clerk');
  // Null means the count is unknown, which differs from a count of zero.
  expect([load.read().message, load.read().data.operationalCounts.totalInvoices]).toEqual(['', null]);
  expect(sentRequests.some(({ url }) => url.includes('truck-owners'))).toBe(false);
  expect(load.read().data.creditors).toEqual([]);
});

it('lets no older load replace what a newer one has brought', async () => {
  const load = await openDashboard(ROUTES);
  let release = (_answer: Answer) => {};
  answers['/routes'] = new Promise((resolve) => {
    release = resolve;
  });
  const older = load.reload();
  await settle();
  // The older load already holds the pending promise, so this answer reaches just the newer one.
  answers['/routes'] = rows({ id: 'r1', current_position: 'Mbeya' });
  await fastForward(load.reload());
  release(rows({ id: 'r1', current_position: 'Iringa' }));
  await fastForward(older);
  expect(load.read().data.tripRouteRows?.[0]).toEqual({ id: 'r1', current_position: 'Mbeya' });
});

it('shows, stores and sends nothing more once its session has ended', async () => {
  // This request never finishes, which holds the load before the step that saves to the device.
  answers['/trucks/documents/expiry-counts'] = new Promise(() => {});
  const load = await openDashboard([]);
  const before = load.read();
  beginAuthSessionChange();
  sentRequests.length = 0;
  await settle();
  await load.reload();
  expect([load.read(), sentRequests, longTexts.size]).toEqual([before, [], 0]);
});

it('keeps the figures when the connection goes, and stores no half load', async () => {
  answers['/expenses'] = OFFLINE;
  const load = await openDashboard(['expenses', ...ROUTES]);
  expect(figures(load)).toEqual({ ...ALL, routes: ['r1'] });
  // `/expenses` ends the load before tracking is requested and before anything is saved. The one
  // stored text comes from the start load.
  expect([load.read().message, longTexts.size]).toEqual([expect.stringMatching(/^Showing last saved data/), 1]);
});
