/*
 * Runs the trucks view model on fake timers and a fake transport, and checks what its store holds
 * after reads that succeed, fail, overlap or become outdated through a write. The usual path is to
 * set the answers, open truck 7, perhaps load it again, and then look at its entry in
 * `dataByTruckId`. The texts stored on the device are emptied before each test, so they pass only
 * between view models of the same test.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { writeEndListeners } from '@/core/http/trackWrite';

import { fastForward } from '../../../../test/fastForward';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerAddresses, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';
import { createTrucksViewModel, getTrucksViewModel } from './trucksViewModel';

// Fake timers also replace `Date.now`, so the ten seconds in which a truck counts as just read
// follow the test's clock.
beforeEach(() => {
  jest.useFakeTimers();
  longTexts.clear();
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
});

const rows = (...data: readonly object[]): Answer => ({ data: { data } });
const REFUSED: Answer = { status: 400, data: { message: 'Not today.' } };
const ROUTE = { id: 'r', trip_id: '1', route_type: 'going' };
/**
 * The short list of trips gives a status but no routes. The long one gives routes, no status and a
 * second trip, so the result shows which list a trip came from.
 */
const ANSWERS = {
  '/trips/trucks/7?include_routes=false': rows({ id: '1', status: 'open' }),
  '/trips/trucks/7': rows({ id: '1', trip_routes: [ROUTE] }, { id: '2' }),
  '/invoices/trucks/7': rows({ id: 'i', total_amount: 900 }),
  '/monthly-expenses/trucks/7': rows({ id: 'm', amount: 5 }),
  '/expenses/trucks/7': rows({ id: 'e', total_amount: 100 }),
  '/transactions/trucks/7': rows({ id: 't' }),
  '/trucks/7': { data: { data: { id: '7', registration_number: 'T 1 AAA' } } },
};
/**
 * Lets work end that nobody awaits, such as keeping a truck's data on the device after a load.
 */
const settle = () => jest.advanceTimersByTimeAsync(5000);

it('keeps what is known and stored when reads fail, and says so', async () => {
  const viewModel = createTrucksViewModel('token', 'u');
  const file = () => viewModel.store.getState().dataByTruckId.get('7');
  answerAddresses(ANSWERS, rows());
  await fastForward(viewModel.open('7'));
  await settle();
  // Both counters go up when a load starts and down when its part ends, so 0 means that nothing is
  // still running.
  expect(file()).toMatchObject({ invoices: [{ id: 'i' }], loadError: null, loads: 0, routeLoads: 0 });
  // The trips with routes only add the routes, not the second trip.
  expect(file()?.trips).toMatchObject([{ id: '1', status: 'open', trip_routes: [ROUTE] }]);
  expect(file()?.current).toHaveLength(5);

  // Taken before the failing load, so that the lists can be compared by identity afterwards.
  const before = file();
  answerAddresses({ ...ANSWERS, '/invoices/trucks/7': REFUSED, '/trips/trucks/7': REFUSED }, rows());
  // A pull counts as asked for, so its failure must reach `loadError`. A silent load would keep
  // quiet here, since the invoices are already known.
  expect(await fastForward(viewModel.load('7', 'pull'))).toBe(false);
  await settle();
  expect(file()).toMatchObject({ loadError: expect.stringContaining('Not today.'), refreshing: false });
  // The very same array must remain: a failed read doesn't touch the list, it only takes its name
  // out of `current`.
  expect(file()?.invoices).toBe(before?.invoices);
  expect(file()?.current).not.toContain('invoices');
  viewModel.close();

  // The server no longer answers, so the next visit shows what the device has stored.
  answerRequests();
  // The user id must be the same as before, because the stored data is kept per user. The new
  // store starts empty, so what it shows can't come from memory.
  const later = createTrucksViewModel('token', 'u');
  await fastForward(later.open('7'));
  expect(later.store.getState().dataByTruckId.get('7')).toMatchObject({
    truck: { registration_number: 'T 1 AAA' },
    invoices: [{ id: 'i' }],
    expenses: [{ id: 'e' }],
    current: [],
  });
  later.close();
});

it('takes the long list of trips where only the short one fails', async () => {
  const viewModel = createTrucksViewModel('token', '');
  answerAddresses({ ...ANSWERS, '/trips/trucks/7?include_routes=false': REFUSED }, rows());
  await fastForward(viewModel.open('7'));
  // Without the short list, `load` waits for the long one before it decides on failures. Two trips
  // prove that the long list was used, since the short one has only one.
  expect(await fastForward(viewModel.load('7', 'pull'))).toBe(true);
  expect(viewModel.store.getState().dataByTruckId.get('7')?.trips).toHaveLength(2);
  viewModel.close();
});

it('says that the routes are missing where only the long list fails, and exports no such trips', async () => {
  const viewModel = createTrucksViewModel('token', '');
  answerAddresses({ ...ANSWERS, '/trips/trucks/7': REFUSED }, rows());
  await fastForward(viewModel.open('7'));
  expect(await fastForward(viewModel.load('7', 'pull'))).toBe(false);
  const file = viewModel.store.getState().dataByTruckId.get('7');
  expect(file).toMatchObject({ trips: [{ id: '1' }], loadError: expect.stringContaining('Not today.') });
  // The trip stays visible, but a list without its routes doesn't count as current.
  expect(file?.current).not.toContain('trips');
  viewModel.close();
});

it('lets no older answer replace a newer one', async () => {
  const viewModel = createTrucksViewModel('token', '');
  // Takes the resolver out of the promise, so that the test decides when the first request for
  // invoices ends.
  let answerFirst = (_answer: Answer) => {};
  const first = new Promise<Answer>((resolve) => {
    answerFirst = resolve;
  });
  let asked = 0;
  answerRequests(({ url }) => {
    if (!url.includes('/invoices/trucks/7')) return rows();
    asked += 1;
    return asked === 1 ? first : rows({ id: 'new' });
  });
  const opening = viewModel.open('7');
  // `opening` can't be awaited yet, because its invoices are held back. This only brings it as far
  // as that request.
  await settle();
  await fastForward(viewModel.load('7', 'pull'));
  // The older answer arrives last, when the pull has already stored the newer invoices.
  answerFirst(rows({ id: 'old' }));
  await fastForward(opening);
  expect(viewModel.store.getState().dataByTruckId.get('7')?.invoices).toEqual([{ id: 'new' }]);
  viewModel.close();
});

it('reads a truck again after a write, and exports nothing from before', async () => {
  const viewModel = createTrucksViewModel('token', '');
  const current = () => viewModel.store.getState().dataByTruckId.get('7')?.current.length;
  answerAddresses(ANSWERS, rows());
  await fastForward(viewModel.open('7'));
  expect(current()).toBe(5);
  // Not awaited, so that the write ends while this load is still under way.
  const isBefore = viewModel.load('7', 'silent');
  writeEndListeners.tell('/expenses/e');
  await fastForward(isBefore);
  // The load ended after the write but began before it, so its answers don't count as current.
  expect(current()).toBe(0);
  // The truck was read a moment ago, but the write outdated it, so `open` loads it again.
  await fastForward(viewModel.open('7'));
  expect(current()).toBe(5);
  await settle();
  viewModel.close();
});

it('finds a new route where trips come without theirs', async () => {
  const viewModel = createTrucksViewModel('token', '');
  const trips = { ...ANSWERS, '/trips/trucks/7': rows({ id: '1' }) };
  answerAddresses({ ...trips, '/routes': rows() }, rows());
  await fastForward(viewModel.open('7'));
  answerAddresses({ ...trips, '/routes': rows(ROUTE) }, rows());
  // Without this, `open` would skip a truck that was just read, and `/routes` wouldn't be
  // requested again within ten seconds. The write lifts both limits.
  writeEndListeners.tell('/routes');
  await fastForward(viewModel.open('7'));
  expect(viewModel.store.getState().routes).toEqual([ROUTE]);
  viewModel.close();
});

it('belongs to the session, and asks only once for a truck that is being opened', async () => {
  answerAddresses(ANSWERS, rows());
  const viewModel = getTrucksViewModel('token', '');
  // The second call finds `loads` above 0 and joins no new load to the first.
  await fastForward(Promise.all([viewModel.open('7'), viewModel.open('7')]));
  expect(sentRequests.filter(({ url }) => url.includes('/invoices/trucks/7'))).toHaveLength(1);
  expect(getTrucksViewModel('token', '')).toBe(viewModel);
  // The next call sees that its session was replaced, closes the old view model and creates one
  // with an empty store.
  beginAuthSessionChange();
  expect(getTrucksViewModel('token', '').store.getState().dataByTruckId.size).toBe(0);
  await settle();
});
