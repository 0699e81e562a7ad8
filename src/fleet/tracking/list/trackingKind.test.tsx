import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { trackingKind } from './trackingKind';
import { trackingSlice } from './trackingSlice';

const kinds = [trackingKind];
const fleet = (...ids: readonly number[]) => ({ data: { vehicles: ids.map((id) => ({ id, status: 'online' })) } });
const asked = () => sentRequests.map(({ url }) => url.replace('http://api.test/api', ''));
const settle = () => jest.advanceTimersByTimeAsync(0);

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

it.each([
  ['/tracking', 'closed'],
  ['/reports/tracking?filter=open_routes', 'all'],
  ['/reports/tracking?filter=open_routes', 'planned'],
  ['/reports/tracking?filter=open_routes', 'cancelled'],
])('%s loads what is %s from the list of all routes', async (endpoint, initialStatusFilter) => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = openTestList({
    endpoint,
    trackingClosedListEndpoint: ' /routes/all ',
    initialStatusFilter: 'open',
    kinds,
  });
  await settle();
  list.change({ initialStatusFilter });
  await settle();
  expect(asked().filter((path) => !path.includes('/live'))).toEqual([endpoint, '/routes/all']);
});

it.each([
  ['Tracking', ['position', 'borders', 'timeline', 'call', 'whatsapp']],
  ['Viewer', ['timeline', 'call', 'whatsapp']],
  ['Customer', ['timeline', 'call', 'whatsapp']],
])('offers a %s what they may do', async (role, names) => {
  answerRequests(() => ({ data: { data: [{ id: 1 }] } }));
  const list = openTestList({ endpoint: '/tracking', kinds, role });
  await settle();
  const [row = {}] = list.rows('visible');
  const { actions = [], moreActions = [] } = trackingKind.card?.header?.(row, list) ?? {};
  expect([...actions, ...moreActions].map(({ name }) => name)).toEqual(names);
});

it('shows where the trucks are before their places have names, and keeps that when no names come', async () => {
  answerRequests(({ url }) => (url.includes('names=1') ? fleet() : fleet(1)));
  const list = openTestList({ endpoint: '/tracking', kinds });
  await settle();
  expect(list.read(trackingSlice)).toMatchObject({ liveFleetStatus: 'ready', liveFleet: [{ id: 1 }] });
  const reads = () => asked().filter((path) => path.startsWith('/tracking/vehicles/live'));
  const before = reads().length;
  // While the list isn't on screen, it loads no positions.
  list.blur();
  await jest.advanceTimersByTimeAsync(5 * 60_000);
  expect(reads()).toHaveLength(before);
  list.focus();
  answerRequests(() => fleet(1, 2));
  await jest.advanceTimersByTimeAsync(5 * 60_000);
  expect(list.read(trackingSlice).liveFleet).toHaveLength(2);
  list.change({ endpoint: '/suppliers', kinds: [] });
  expect(list.read(trackingSlice)).toMatchObject({ liveFleetStatus: 'idle', liveFleet: [], trackingSearchMode: 'all' });
});
