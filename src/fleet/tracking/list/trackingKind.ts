import { tripSlice } from '@/fleet/trips/list/tripSlice';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { followLiveFleet } from './liveFleet';
import { TrackingFilters } from './TrackingFilters';
import { trackingCard } from './trackingCard';
import { trackingExports } from './trackingExports';
import { trackingRows } from './trackingRows';

const trackingSource: ListSource = {
  // Where a truck is does not wait five minutes.
  alwaysAsks: true,
  path(list) {
    const { props, flags } = list.opening();
    const wantsClosed = flags.isLiveTrackingList && list.read(tripSlice).statusFilter === 'closed';
    return (wantsClosed && props.trackingClosedListEndpoint?.trim()) || undefined;
  },
};

/** Trucks on their way. */
export const trackingKind: RecordKind = {
  id: 'tracking',
  fits: (flags) => flags.isTrackingEndpoint,
  start: followLiveFleet,
  source: () => trackingSource,
  rows: trackingRows,
  searchPlaceholder: 'Search truck number…',
  header: { filters: TrackingFilters },
  card: trackingCard,
  exports: trackingExports,
};
