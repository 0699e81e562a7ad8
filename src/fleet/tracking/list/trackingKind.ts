import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { PickerBesideSearch } from '../screen/prefaceContext';
import { followLiveFleet } from './liveFleet';
import { activeTrackingFilters, TrackingFilters, TrackingSearchModes } from './TrackingFilters';
import { trackingCard } from './trackingCard';
import { trackingExports } from './trackingExports';
import { allRoutesPath, trackingRows } from './trackingRows';

const trackingSource: ListSource = {
  path: allRoutesPath,
};

/** For lists of routes whose trucks the office is tracking. */
export const trackingKind: RecordKind = {
  start: followLiveFleet,
  source: () => trackingSource,
  opensCompact: () => true,
  rows: trackingRows,
  searchPlaceholder: 'Search truck number…',
  header: { filters: TrackingSearchModes, pickers: PickerBesideSearch, panels: TrackingFilters },
  activeFilters: activeTrackingFilters,
  card: trackingCard,
  exports: trackingExports,
};
