import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { TripStatusChips } from '@/fleet/trips/list/TripStatusChips';
import { tripKind } from '@/fleet/trips/list/tripKind';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { TrackingFilters } from './TrackingFilters';
import { trackingKind } from './trackingKind';

const ROWS = [
  { id: 1, status: 'Not started', customer_name: 'Asas', truck_no: 'T 1', route_type: 'going' },
  { id: 2, status: 'in-progress', customer_name: 'Asas', truck_no: 'T 2', route_type: 'return' },
  { id: 3, status: 'Closed', customer_name: 'Baraka', truck_no: 'T 3 Asas' },
  { id: 4, status: 'Failed', customer_name: '-', truck_no: 'T 4' },
];

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('has no number for routes that a list of open ones lacks until they were counted', async () => {
  answerRequests(({ url }) => ({ data: { data: url.includes('/live') ? {} : [{ id: 1, status: 'open' }] } }));
  const list = openTestList({
    endpoint: '/reports/tracking?filter=open_routes',
    initialStatusFilter: 'open',
    trackingClosedListEndpoint: '/reports/tracking?filter=all',
    kinds: [trackingKind, tripKind],
  });
  await jest.advanceTimersByTimeAsync(1000);
  render(
    <OpenListContext value={list}>
      <TripStatusChips />
    </OpenListContext>,
  );
  for (const chip of ['All', 'Open (1)', 'Planned', 'Active (1)', 'Completed', 'Cancelled']) screen.getByText(chip);
  act(() => list.change({ trackingRouteCounts: { all: 9, planned: 2, completed: 5, cancelled: 1 } }));
  for (const chip of ['All (9)', 'Planned (2)', 'Completed (5)', 'Cancelled (1)']) screen.getByText(chip);
});

it('counts what each chip would show, and finds a customer by name', async () => {
  answerRequests(({ url }) => ({ data: { data: url.includes('/live') ? {} : ROWS } }));
  const onTrackingCustomerSelect = jest.fn();
  const list = openTestList({
    endpoint: '/tracking',
    kinds: [trackingKind, tripKind],
    trackingCustomerOptions: [{ id: 'c9', label: ' ASAS ' }],
    onTrackingCustomerSelect,
  });
  await jest.advanceTimersByTimeAsync(1000);
  render(
    <OpenListContext value={list}>
      <TripStatusChips />
      <TrackingFilters />
    </OpenListContext>,
  );
  const chips = 'All (4), Open (2), Planned (1), Active (1), Completed (1), Cancelled (1)';
  for (const chip of [...chips.split(', '), 'Going (1)', 'Return (1)', 'Baraka (1)']) screen.getByText(chip);
  fireEvent.press(screen.getByText('Asas (2)'));
  expect(onTrackingCustomerSelect).toHaveBeenCalledWith('c9', ' ASAS ');
  fireEvent.press(screen.getByText('Baraka (1)'));
  expect(list.rows('visible').map(({ id }) => id)).toEqual([3]);
});
