import type { LiveVehicle } from '@/records/gps/liveVehicle';
import type { LiveFleetStatus } from '@/records/tracking/trackingLines';
import type { ListSlice } from '@/resource-list/contract/openList';

export type TrackingSearchMode = 'all' | 'customer' | 'truck' | 'driver' | 'trip';
export type TrackingRouteType = 'all' | 'going' | 'return' | 'service';

export interface TrackingListState {
  /** In which texts of a row the search looks. */
  readonly trackingSearchMode: TrackingSearchMode;
  readonly trackingRouteTypeFilter: TrackingRouteType;
  readonly trackingIdleOnly: boolean;
  readonly liveFleet: readonly LiveVehicle[];
  readonly liveFleetStatus: LiveFleetStatus;
}

export const trackingSlice: ListSlice<TrackingListState> = {
  id: 'tracking',
  first: () => ({
    trackingSearchMode: 'truck',
    trackingRouteTypeFilter: 'all',
    trackingIdleOnly: false,
    liveFleet: [],
    liveFleetStatus: 'idle',
  }),
  follow: (_state, { flags }) => (flags.isTrackingEndpoint ? {} : { trackingSearchMode: 'all' }),
};
