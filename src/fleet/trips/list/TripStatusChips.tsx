import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { isOpenRoutesEndpoint } from '@/fleet/tracking/list/trackingLists';
import { getAllRoutesPath } from '@/fleet/tracking/list/trackingRows';
import { formatRowCount, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { FilterChips } from '@/ui/buttons/FilterChips';

import { countTripsByStatus } from './tripCounts';
import { tripSlice } from './tripSlice';

export function TripStatusChips() {
  const list = useOpenList();
  const { isCompact } = useLayoutBreakpoint();
  const status = useListState((open) => open.read(tripSlice).statusFilter);
  const { endpoint, trackingRouteCounts } = useListState((open) => open.getSetup().props);
  const { rows, load } = useSettledState((open) => ({ rows: open.rows('sorted'), load: open.read(loadStateSlice) }));
  const counts = countTripsByStatus(rows, endpoint);
  const isSearching = useListState((open) => open.read(viewStateSlice).query !== '');
  const hasAll = useListState((open) => !isOpenRoutesEndpoint(endpoint) || getAllRoutesPath(open) !== undefined);
  // If the list has only open routes, it can't count the others or search in them.
  const ofAll = hasAll ? counts : isSearching ? undefined : trackingRouteCounts;
  const inWords = (count: number | undefined) => (count === undefined ? undefined : formatRowCount(load, count));
  return (
    <FilterChips
      label="Status"
      // On phones, the chips stay on one line. More lines would push the rows off the screen.
      wraps={!isCompact}
      choices={[
        { value: 'all', label: 'All', count: inWords(ofAll?.all) },
        { value: 'open', label: 'Open', count: inWords(counts.open) },
        { value: 'planned', label: 'Planned', count: inWords(ofAll?.planned) },
        { value: 'active', label: 'Active', count: inWords(counts.active) },
        { value: 'completed', label: 'Completed', count: inWords(ofAll?.completed) },
        { value: 'cancelled', label: 'Cancelled', count: inWords(ofAll?.cancelled) },
      ]}
      chosen={status === 'closed' ? 'completed' : status}
      onChoose={(statusFilter) => list.write(tripSlice, { statusFilter })}
    />
  );
}
