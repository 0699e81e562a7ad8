import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, readRecords } from '@/core/json/jsonRecord';
import { checkArrivedRequests } from '@/core/requests/sendRequestOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';

import type { CapturedLocation, LocationFailure } from '../device-location/capturedLocation';
import type { ShareLocationProps } from '../driverPanels';
import { isShareCapturedAt, type LocationShare, readLocationShare } from './locationShare';

export const LOCATION_SHARES_PATH = '/trips/location-shares';

export interface ShareLocationState {
  readonly shares: Loaded<readonly LocationShare[]>;
  readonly location: CapturedLocation | null;
  readonly landmark: string;
  readonly latitude: string;
  readonly longitude: string;
  readonly recipients: string;
  readonly placeName: string;
  readonly sendState: 'idle' | 'sending' | 'sent' | 'failed';
  readonly isCapturing: boolean;
  /** The map for choosing a place is open. */
  readonly isPicking: boolean;
  /** Why the phone's position is unknown. */
  readonly failure: LocationFailure | null;
  readonly isStale: boolean;
  readonly message: ShownMessage;
}

export type LocationShareTrip = Pick<ShareLocationProps, 'token' | 'truckId' | 'tripId'>;

/** State and helpers that all parts of the view model use. */
export type ShareLocationInternals = ReturnType<typeof createShareLocationInternals>;

export function createShareLocationInternals({ token, truckId, tripId }: LocationShareTrip) {
  const first: ShareLocationState = {
    shares: LOADING,
    location: null,
    landmark: '',
    latitude: '',
    longitude: '',
    recipients: '',
    placeName: '',
    sendState: 'idle',
    isCapturing: false,
    isPicking: false,
    failure: null,
    isStale: false,
    message: NO_MESSAGE,
  };
  const viewModel = createViewModel(first, (text, isError) => viewModel.store.setState({ message: { text, isError } }));

  const query = new URLSearchParams();
  if (tripId) query.set('trip_id', tripId);
  else if (truckId) query.set('truck_id', truckId);
  const read = autoLoadField(viewModel, 'shares', {
    dependsOn: [LOCATION_SHARES_PATH],
    withoutBlocking: true,
    async load(options) {
      const shares = readRecords(await fetchAuthedResource(`${LOCATION_SHARES_PATH}?${query}`, token, options)).map(
        readLocationShare,
      );
      await checkArrivedRequests(token, LOCATION_SHARES_PATH, {
        findSimilar: ({ captured_at }) => shares.filter((share) => isShareCapturedAt(share, fieldText(captured_at))),
        readId: ({ id }) => id,
      });
      return shares;
    },
  });

  return {
    token,
    truckId,
    tripId,
    viewModel,
    /** Reloads the sent pins. Throws if that fails. */
    reload: () => waitUntilLoaded(viewModel.store, 'shares', read),
  };
}
