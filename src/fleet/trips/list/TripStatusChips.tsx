import { useDeferredValue } from 'react';

import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterChips } from '@/ui/buttons/FilterChips';

import { countTrips } from './tripCounts';
import { tripSlice } from './tripSlice';

export function TripStatusChips() {
  const list = useOpenList();
  const status = useListState((open) => open.read(tripSlice).statusFilter);
  const { endpoint, trackingClosedBadgeCount } = useListState((open) => open.opening().props);
  // The rows come first: they are never kept waiting for the figures on the chips.
  const rows = useDeferredValue(useListState((open) => open.rows('sorted')));
  const counts = countTrips(rows, endpoint);
  return (
    <FilterChips
      label="Status"
      wraps
      choices={[
        { value: 'all', label: 'All', count: counts.all },
        { value: 'open', label: 'Open', count: counts.open },
        { value: 'planned', label: 'Planned', count: counts.planned },
        { value: 'active', label: 'Active', count: counts.active },
        { value: 'completed', label: 'Completed', count: trackingClosedBadgeCount ?? counts.completed },
        { value: 'cancelled', label: 'Cancelled', count: counts.cancelled },
      ]}
      chosen={status === 'closed' ? 'completed' : status}
      onChoose={(statusFilter) => list.write(tripSlice, { statusFilter })}
    />
  );
}
