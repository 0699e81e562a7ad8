import { tripKind } from '@/fleet/trips/list/tripKind';
import { tripSlice } from '@/fleet/trips/list/tripSlice';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { trackingKind } from './trackingKind';
import { trackingSlice } from './trackingSlice';

const ROWS = [
  {
    id: 1,
    status: 'open',
    truck_no: 'T 111 AAA',
    customer_name: 'Alpha',
    route_type: 'going',
    created_at: '2026-03-01',
  },
  { id: 2, status: 'Closed', truck_no: 'T 222 BBB', customer_name: 'Beta 111', created_at: '2026-03-05' },
  {
    id: 3,
    status: 'Not started',
    truck_no: 'T 333 CCC',
    route_type: 'return',
    tracking_summary: { iddle_time_depart: 3 },
    created_at: '2026-03-02',
  },
];

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

async function openTracking(endpoint: string) {
  answerRequests(({ url }) => ({ data: { data: url.includes('/live') ? {} : ROWS } }));
  const list = openTestList({ endpoint, kinds: [trackingKind, tripKind] });
  await jest.advanceTimersByTimeAsync(1000);
  return { list, shown: () => list.rows('visible').map(({ id }) => id) };
}

it('shows open trips first, and narrows them by state, type and standstill', async () => {
  const { list, shown } = await openTracking('/tracking');
  expect(shown()).toEqual([3, 1, 2]);
  list.write(tripSlice, { statusFilter: 'active' });
  expect(shown()).toEqual([1]);
  list.write(tripSlice, { statusFilter: 'all' });
  list.write(trackingSlice, { trackingRouteTypeFilter: 'return' });
  expect(shown()).toEqual([3]);
  list.write(trackingSlice, { trackingRouteTypeFilter: 'all', trackingIdleOnly: true });
  expect(shown()).toEqual([3]);
});

it('searches in the texts that were chosen', async () => {
  const { list, shown } = await openTracking('/tracking');
  list.write(viewStateSlice, { query: '111' });
  expect(shown()).toEqual([1]);
  list.write(trackingSlice, { trackingSearchMode: 'customer' });
  expect(shown()).toEqual([2]);
  list.write(trackingSlice, { trackingSearchMode: 'all' });
  expect(shown()).toEqual([1, 2]);
});

it('keeps to the open routes when the report asks for them', async () => {
  const { shown } = await openTracking('/reports/tracking?filter=open_routes');
  expect(shown()).toEqual([1]);
});
