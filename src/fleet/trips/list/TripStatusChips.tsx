import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { readTrackingReportFilter } from '@/fleet/tracking/list/trackingLists';
import { countInWords, loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { FilterChips } from '@/ui/buttons/FilterChips';

import { countTrips } from './tripCounts';
import { tripSlice } from './tripSlice';

export function TripStatusChips() {
  const list = useOpenList();
  const { isCompact } = useLayoutBreakpoint();
  const status = useListState((open) => open.read(tripSlice).statusFilter);
  const { endpoint, trackingClosedBadgeCount } = useListState((open) => open.opening().props);
  const { rows, load } = useSettledState((open) => ({ rows: open.rows('sorted'), load: open.read(loadSlice) }));
  const counts = countTrips(rows, endpoint);
  // A list of open routes can't tell how many others there are.
  const hasClosed = readTrackingReportFilter(endpoint) !== 'open_routes';
  return (
    <FilterChips
      label="Status"
      // On a phone, two more lines of chips would push the rows off the screen.
      wraps={!isCompact}
      choices={[
        { value: 'all', label: 'All', count: countInWords(load, counts.all) },
        { value: 'open', label: 'Open', count: countInWords(load, counts.open) },
        { value: 'planned', label: 'Planned', count: countInWords(load, counts.planned) },
        { value: 'active', label: 'Active', count: countInWords(load, counts.active) },
        {
          value: 'completed',
          label: 'Completed',
          count: trackingClosedBadgeCount ?? (hasClosed ? countInWords(load, counts.completed) : undefined),
        },
        { value: 'cancelled', label: 'Cancelled', count: countInWords(load, counts.cancelled) },
      ]}
      chosen={status === 'closed' ? 'completed' : status}
      onChoose={(statusFilter) => list.write(tripSlice, { statusFilter })}
    />
  );
}
