import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { PickerBesideSearch } from '../screen/trackingPrefaceContext';
import { formatActiveTrackingFilters, TrackingFilters, TrackingSearchModes } from './TrackingFilters';
import { trackingCard } from './trackingCard';
import { trackingExports } from './trackingExports';
import { getAllRoutesPath, trackingRows } from './trackingRows';
import { watchLiveFleet } from './watchLiveFleet';

const trackingSource: ListSource = {
  path: getAllRoutesPath,
};

/** For lists of routes whose trucks the office is tracking. */
export const trackingKind: RecordKind = {
  start: watchLiveFleet,
  source: () => trackingSource,
  opensCompact: () => true,
  rows: trackingRows,
  searchPlaceholder: 'Search truck number…',
  header: { filters: TrackingSearchModes, pickers: PickerBesideSearch, panels: TrackingFilters },
  activeFilters: formatActiveTrackingFilters,
  card: trackingCard,
  exports: trackingExports,
};
