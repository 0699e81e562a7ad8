import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import type { ViewModel } from '@/core/view-models/viewModel';

import { captureDeviceLocation } from '../device-location/captureDeviceLocation';
import {
  buildManualLocation,
  type CapturedLocation,
  isValidShareLocation,
  parseCoordinates,
} from '../device-location/capturedLocation';
import { createLocationDraftStorage } from './locationDraftStorage';
import { isLocationStale, readLocationSharePreview } from './locationShare';
import { createLocationShareSender } from './locationShareSender';
import {
  createShareLocationInternals,
  LOCATION_SHARES_PATH,
  type LocationShareTrip,
  type ShareLocationState,
} from './shareLocationInternals';

export interface ShareLocationViewModel extends ViewModel<ShareLocationState> {
  /** Shows the saved pin if it is recent, otherwise measures a new position. */
  open(t: DriverText): Promise<void>;
  capture(t: DriverText): Promise<void>;
  pick(latitude: number, longitude: number, t: DriverText): void;
  takeTyped(t: DriverText): void;
  nameLandmark(landmark: string): void;
  send(t: DriverText): Promise<void>;
}

/** Sends the truck's position to the office and the truck's owner once. */
export function createShareLocationViewModel(trip: LocationShareTrip): ShareLocationViewModel {
  const internals = createShareLocationInternals(trip);
  const { viewModel } = internals;
  const { getState, setState } = viewModel.store;
  const kept = createLocationDraftStorage(internals);
  const previews = createLatestRequestGuard();

  async function loadPreview(t: DriverText): Promise<void> {
    if (!trip.truckId) return;
    const pass = previews.enter();
    const preview = await askPreview(trip, trip.truckId, getState().location).catch((error: unknown) => {
      const text = formatRequestFailure(error, t, [
        'Hatukuweza kupata majina ya watakaopokea. Bado unaweza kutuma.',
        'Recipients could not be loaded.',
      ]);
      return { message: { text, isError: true } };
    });
    if (pass.current) setState(preview);
  }

  async function put(location: CapturedLocation, t: DriverText): Promise<void> {
    kept.beginAnother();
    const { sendState } = getState();
    setState({
      location,
      placeName: '',
      isStale: false,
      failure: null,
      message: NO_MESSAGE,
      sendState: sendState === 'sent' ? 'idle' : sendState,
    });
    void kept.save();
    await loadPreview(t);
  }

  async function capture(t: DriverText): Promise<void> {
    const { isCapturing, isPicking } = getState();
    if (isCapturing) return;
    setState({ isCapturing: true, failure: null, message: NO_MESSAGE });
    const found = await captureDeviceLocation();
    setState({ isCapturing: false });
    if (found.ok) {
      // The map for choosing a place doesn't follow the new pin. If it was opened only now, the driver is using it.
      if (isPicking) setState({ isPicking: false });
      await put(found.location, t);
      return;
    }
    setState({ location: null, placeName: '', failure: found.reason });
    void kept.save();
  }

  return {
    ...viewModel,
    ...createLocationShareSender(internals, kept),
    async open(t) {
      await kept.restore();
      const { location } = getState();
      await (location && !isLocationStale(location) && kept.requestKey() ? loadPreview(t) : capture(t));
    },
    capture,
    pick: (latitude, longitude, t) => void put(buildManualLocation('map', latitude, longitude), t),
    takeTyped(t) {
      const { latitude, longitude } = getState();
      const place = parseCoordinates(latitude, longitude);
      const location = place && buildManualLocation('manual', ...place);
      if (isValidShareLocation(location)) {
        // Text that is still in the fields hasn't been used yet, and `send` refuses it.
        setState({ latitude: '', longitude: '' });
        void put(location, t);
        return;
      }
      const text = t(
        'Namba hizi si sahihi. Chagua mahali kwenye ramani, au andika namba sahihi kwenye Zaidi.',
        'Choose a place on the map, or enter a valid location under Advanced.',
      );
      setState({ failure: null, message: { text, isError: true } });
    },
    nameLandmark(landmark) {
      setState({ landmark });
      void kept.save();
    },
  };
}

/** Asks the server who would receive the pin, and for the name of its place. */
async function askPreview({ token, tripId }: LocationShareTrip, truckId: string, location: CapturedLocation | null) {
  const asked = new URLSearchParams({ truck_id: truckId });
  if (tripId) asked.set('trip_id', tripId);
  if (location) {
    asked.set('latitude', String(location.latitude));
    asked.set('longitude', String(location.longitude));
  }
  return readLocationSharePreview(await fetchAuthedResource(`${LOCATION_SHARES_PATH}/preview?${asked}`, token));
}
