import { createLatestGate } from '@/core/actions/latestGate';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { DriverText } from '@/core/language/driverTexts';
import { failureWords } from '@/core/requests/failureWords';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import type { ViewModel } from '@/core/view-models/viewModel';

import { captureDeviceLocation } from '../device-location/captureDeviceLocation';
import {
  type CapturedLocation,
  chosenLocation,
  isValidShareLocation,
  typedPlace,
} from '../device-location/capturedLocation';
import { createKeptPin } from './keptPin';
import { isStale, readSharePreview } from './locationShare';
import { createPinSending } from './pinSending';
import {
  createShareLocationInternals,
  SHARES,
  type SharedTrip,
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
export function createShareLocationViewModel(trip: SharedTrip): ShareLocationViewModel {
  const internals = createShareLocationInternals(trip);
  const { viewModel } = internals;
  const { getState, setState } = viewModel.store;
  const kept = createKeptPin(internals);
  const previews = createLatestGate();

  async function loadPreview(t: DriverText): Promise<void> {
    if (!trip.truckId) return;
    const pass = previews.enter();
    const preview = await askPreview(trip, trip.truckId, getState().location).catch((error: unknown) => {
      const text = failureWords(error, t, [
        'Hatukuweza kupata majina ya watakaopokea. Bado unaweza kutuma.',
        'Recipients could not be loaded.',
      ]);
      return { told: { text, isError: true } };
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
      told: NO_MESSAGE,
      sendState: sendState === 'sent' ? 'idle' : sendState,
    });
    void kept.save();
    await loadPreview(t);
  }

  async function capture(t: DriverText): Promise<void> {
    if (getState().isCapturing) return;
    setState({ isCapturing: true, failure: null, told: NO_MESSAGE });
    const found = await captureDeviceLocation();
    setState({ isCapturing: false });
    if (found.ok) {
      await put(found.location, t);
      return;
    }
    setState({ location: null, placeName: '', failure: found.reason });
    void kept.save();
  }

  return {
    ...viewModel,
    ...createPinSending(internals, kept),
    async open(t) {
      await kept.restore();
      const { location } = getState();
      await (location && !isStale(location) && kept.requestKey() ? loadPreview(t) : capture(t));
    },
    capture,
    pick: (latitude, longitude, t) => void put(chosenLocation('map', latitude, longitude), t),
    takeTyped(t) {
      const { latitude, longitude } = getState();
      const place = typedPlace(latitude, longitude);
      const location = place && chosenLocation('manual', ...place);
      if (isValidShareLocation(location)) {
        void put(location, t);
        return;
      }
      const text = t(
        'Namba hizi si sahihi. Chagua mahali kwenye ramani, au andika namba sahihi kwenye Zaidi.',
        'Choose a place on the map, or enter a valid location under Advanced.',
      );
      setState({ failure: null, told: { text, isError: true } });
    },
    nameLandmark(landmark) {
      setState({ landmark });
      void kept.save();
    },
  };
}

/** Asks the server who would receive the pin, and for the name of its place. */
async function askPreview({ token, tripId }: SharedTrip, truckId: string, location: CapturedLocation | null) {
  const asked = new URLSearchParams({ truck_id: truckId });
  if (tripId) asked.set('trip_id', tripId);
  if (location) {
    asked.set('latitude', String(location.latitude));
    asked.set('longitude', String(location.longitude));
  }
  return readSharePreview(await fetchAuthedResource(`${SHARES}/preview?${asked}`, token));
}
