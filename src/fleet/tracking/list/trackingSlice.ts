import type { LiveVehicle } from '@/records/gps/liveVehicle';
import type { LiveFleetStatus } from '@/records/tracking/trackingLines';
import type { ListSlice } from '@/resource-list/contract/openList';
import { isListReopened } from '@/resource-list/engine/isListReopened';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export type TrackingSearchMode = 'all' | 'customer' | 'truck' | 'driver' | 'trip';
export type TrackingRouteTypeFilter = 'all' | 'going' | 'return' | 'service';

export interface TrackingListState {
  /** Which texts of a row the search looks at. */
  readonly trackingSearchMode: TrackingSearchMode;
  readonly trackingRouteTypeFilter: TrackingRouteTypeFilter;
  readonly trackingIdleOnly: boolean;
  /** On wide screens, rarely used filters are hidden until the user opens them. */
  readonly showsMoreFilters: boolean;
  readonly liveFleet: readonly LiveVehicle[];
  readonly liveFleetStatus: LiveFleetStatus;
}

const ALL_ROUTES = { trackingRouteTypeFilter: 'all', trackingIdleOnly: false } as const;
const NO_FLEET = { liveFleet: [], liveFleetStatus: 'idle' } as const;

export const trackingSlice: ListSlice<TrackingListState> = {
  id: 'tracking',
  createInitialState: () => ({
    trackingSearchMode: 'truck',
    showsMoreFilters: false,
    ...ALL_ROUTES,
    ...NO_FLEET,
  }),
  follow: (_state, now, before) => ({
    ...(!now.flags.isTrackingEndpoint && { trackingSearchMode: 'all' }),
    // If the user opens a certain route, the filters must not hide it.
    ...(now.props.focusId && isListReopened(now, before, 'focusId') && ALL_ROUTES),
    ...(isNewVisit(now, before) && ALL_ROUTES),
    // All tracking reports show the same trucks, so their positions stay.
    ...((!now.flags.isTrackingEndpoint || now.session.userKey !== before.session.userKey) && NO_FLEET),
  }),
};
