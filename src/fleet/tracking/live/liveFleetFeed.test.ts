/*
 * Runs a feed from `createLiveFleetFeed` on fake timers against a fake HTTP transport, and checks
 * which vehicle names and which error its store shows. `follow` starts the feed and returns a
 * reader of its current state; a test then moves the clock and changes `failing` or the foreground
 * state between two readings. `failing` and `stop` are shared by the tests, so hooks reset the one
 * before each test and call the other after it.
 */
import { setForegroundState } from '../../../../test/platform/appState';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';

import { createLiveFleetFeed, LIVE_FLEET_POLL_MS } from './liveFleetFeed';

const CUSTOMER = '0b6f2d9c-aaaa-4c3e-9d5e-000000000001';
const VEHICLES = [
  { id: 1, name: 'T 111 AAA', status: 'online' },
  { id: 2, name: 'T 222 BBB', status: 'online' },
];
/**
 * Only the first vehicle has a route. Its plate matches "T 111 AAA" because both become "t111aaa"
 * in `compactPlate`.
 */
const ROUTES = [{ truck_registration_number: 'T111AAA', driver_name: 'Juma' }];

/**
 * Part of a URL. Requests whose URL contains it get status 400; while it's empty, every request
 * succeeds.
 */
let failing = '';
let stop = () => {};
const scope = { token: 't', customerId: '', assignedTrucksOnly: false };

function follow(change: Partial<typeof scope>) {
  const feed = createLiveFleetFeed({ ...scope, ...change });
  stop = feed.start();
  return () => {
    const { error, fleet } = feed.store.getState();
    return { error, names: fleet?.vehicles.map(({ name }) => name) };
  };
}
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  failing = '';
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ url }) => {
    if (failing && url.includes(failing)) return { status: 400, data: { success: false, message: 'Not now.' } };
    return { data: { data: url.includes('/live') ? { vehicles: VEHICLES, source: 'gps' } : ROUTES } };
  });
});
afterEach(() => {
  stop();
  setForegroundState('active');
});

it('never shows the whole fleet to somebody who may see a part of it', async () => {
  failing = '/reports/tracking';
  const shown = follow({ assignedTrucksOnly: true });
  await wait(1000);
  expect(shown()).toEqual({
    error: 'Couldn’t load your open routes. The full fleet stays hidden.',
    names: undefined,
  });
  failing = '';
  // One ordinary poll is enough here: a scoped feed reads its routes with each load, not just with
  // every tenth.
  await wait(LIVE_FLEET_POLL_MS);
  expect(shown()).toEqual({ error: '', names: ['T 111 AAA'] });
});

it('keeps the last positions while no newer ones come, and says so', async () => {
  const shown = follow({ customerId: CUSTOMER });
  await wait(1000);
  failing = '/live';
  await wait(LIVE_FLEET_POLL_MS);
  expect(shown()).toEqual({ error: 'Not now.', names: ['T 111 AAA'] });
  expect(sentRequests.every(({ url }) => url.includes(`customer=${CUSTOMER}`))).toBe(true);
});

it('asks for nothing in the background, and at once when the app comes back', async () => {
  const shown = follow({});
  await wait(1000);
  expect(shown().names).toHaveLength(2);
  setForegroundState('background');
  const before = sentRequests.length;
  await wait(5 * LIVE_FLEET_POLL_MS);
  expect(sentRequests).toHaveLength(before);
  setForegroundState('active');
  await wait(1000);
  // One request, not two: for the whole fleet, this poll reads positions without routes. Polls
  // skipped in the background aren't counted towards the tenth.
  expect(sentRequests).toHaveLength(before + 1);
});
