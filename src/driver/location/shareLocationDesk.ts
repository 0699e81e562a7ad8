import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import type { ShareLocationProps } from '../driverPanels';
import { failureWords } from '../failureWords';
import { earlierWords, findOrStore, unansweredWords } from '../requestOnce';
import { createStoredDraft } from '../storedDraft';
import type { DriverText } from '../trips/tripWords';
import { captureDeviceLocation } from './captureDeviceLocation';
import {
  type CapturedLocation,
  chosenLocation,
  isValidShareLocation,
  type LocationFailure,
  readCapturedLocation,
  typedPlace,
} from './capturedLocation';
import {
  isShareOf,
  isStale,
  type LocationShare,
  type LocationSharePreview,
  readLocationShare,
  readSharePreview,
} from './locationShare';

const SHARES = '/trips/location-shares';

export interface ShareLocationState {
  readonly shares: Loaded<readonly LocationShare[]>;
  readonly location: CapturedLocation | null;
  readonly landmark: string;
  readonly latitude: string;
  readonly longitude: string;
  readonly recipients: string;
  /** How the pin's place is called. */
  readonly placeName: string;
  readonly sendState: 'idle' | 'sending' | 'sent' | 'failed';
  readonly isCapturing: boolean;
  /** Why the phone doesn't know its place. */
  readonly failure: LocationFailure | null;
  readonly isStale: boolean;
  /** What became of the last press. */
  readonly told: Told;
}

export interface ShareLocationDesk extends Desk<ShareLocationState> {
  /** Begins with the pin that lies on the phone, or measures a new one. */
  open(t: DriverText): Promise<void>;
  capture(t: DriverText): Promise<void>;
  pick(latitude: number, longitude: number, t: DriverText): void;
  takeTyped(t: DriverText): void;
  nameLandmark(landmark: string): void;
  send(t: DriverText): Promise<void>;
}

/** Tells the office and the truck's owner once where the truck is. */
export function createShareLocationDesk({
  token,
  truckId,
  tripId,
}: Pick<ShareLocationProps, 'token' | 'truckId' | 'tripId'>): ShareLocationDesk {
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
    failure: null,
    isStale: false,
    told: NOTHING_TOLD,
  };
  const desk = createDesk(first, (text, isError) => desk.store.setState({ told: { text, isError } }));
  const { getState, setState } = desk.store;
  const stored = createStoredDraft('harbo.driverLocationShareDraft', token);
  const newest = createLatestGate();
  let restored: Promise<unknown> = Promise.resolve();
  let requestKey = '';

  const query = new URLSearchParams();
  if (tripId) query.set('trip_id', tripId);
  else if (truckId) query.set('truck_id', truckId);
  const read = readInto(desk, 'shares', {
    of: [SHARES],
    ask: patiently(
      async (options) =>
        recordsIn(await fetchAuthedResource(`${SHARES}?${query}`, token, options)).map(readLocationShare),
      () => {
        void read();
      },
    ),
  });

  async function save(): Promise<void> {
    await restored;
    const { landmark, location } = getState();
    await stored.save({ landmark, location, requestKey });
  }

  async function loadPreview(t: DriverText): Promise<void> {
    if (!truckId) return;
    const { location } = getState();
    const asked = new URLSearchParams({ truck_id: truckId });
    if (tripId) asked.set('trip_id', tripId);
    if (location) {
      asked.set('latitude', String(location.latitude));
      asked.set('longitude', String(location.longitude));
    }
    const pass = newest.enter();
    let preview: LocationSharePreview | Pick<ShareLocationState, 'told'>;
    try {
      preview = readSharePreview(await fetchAuthedResource(`${SHARES}/preview?${asked}`, token));
    } catch (error) {
      preview = {
        told: {
          text: failureWords(error, t, [
            'Watakaoipata hawakusomwa. Unaweza kutuma hata hivyo.',
            'Recipients could not be loaded.',
          ]),
          isError: true,
        },
      };
    }
    if (pass.current) setState(preview);
  }

  /** Each pin is sent under its own key: the server would take another place under the same key for a repeat. */
  async function put(location: CapturedLocation, t: DriverText): Promise<void> {
    requestKey = `loc-${Date.now()}-${Math.random().toString(16).slice(2)}`;
    const { sendState } = getState();
    setState({
      location,
      placeName: '',
      isStale: false,
      failure: null,
      told: NOTHING_TOLD,
      sendState: sendState === 'sent' ? 'idle' : sendState,
    });
    void save();
    await loadPreview(t);
  }

  async function capture(t: DriverText): Promise<void> {
    if (getState().isCapturing) return;
    setState({ isCapturing: true, failure: null, told: NOTHING_TOLD });
    const found = await captureDeviceLocation();
    setState({ isCapturing: false });
    if (found.ok) {
      await put(found.location, t);
      return;
    }
    setState({ location: null, placeName: '', failure: found.reason });
    void save();
  }

  return {
    ...desk,
    async open(t) {
      restored = (async () => {
        const kept = await stored.read();
        if (!kept) return;
        const location = readCapturedLocation(kept.location);
        requestKey = fieldText(kept.requestKey);
        setState((state) => ({
          landmark: state.landmark || (typeof kept.landmark === 'string' ? kept.landmark : ''),
          location: state.location ?? location,
          isStale: location !== null && isStale(location),
        }));
      })();
      await restored;
      const { location } = getState();
      await (location && !isStale(location) && requestKey ? loadPreview(t) : capture(t));
    },
    capture,
    pick: (latitude, longitude, t) => void put(chosenLocation('map', latitude, longitude), t),
    takeTyped(t) {
      const { latitude, longitude } = getState();
      const place = typedPlace(latitude, longitude);
      const location = place && chosenLocation('manual', ...place);
      if (isValidShareLocation(location)) void put(location, t);
      else {
        setState({
          failure: null,
          told: {
            text: t(
              'Namba hizi si mahali. Chagua mahali kwenye ramani.',
              'Choose a place on the map, or enter a valid location under Advanced.',
            ),
            isError: true,
          },
        });
      }
    },
    nameLandmark(landmark) {
      setState({ landmark });
      void save();
    },
    async send(t) {
      const { location, landmark, sendState } = getState();
      if (!truckId || !location || sendState === 'sending' || sendState === 'sent') return;
      if (isStale(location)) {
        setState({
          isStale: true,
          told: {
            text: t(
              'Mahali hapa ni pa zamani. Tafuta mahali ulipo tena, kisha tuma.',
              'This draft has not been sent. Capture a fresh location before sending.',
            ),
            isError: true,
          },
        });
        return;
      }
      setState({ sendState: 'sending', told: NOTHING_TOLD });
      const sentKey = requestKey;
      const content = {
        truck_id: truckId,
        trip_id: tripId,
        latitude: location.latitude,
        longitude: location.longitude,
        accuracy_m: location.accuracyM,
        captured_at: location.capturedAt,
        landmark,
        message: landmark,
        location_manual: location.manual,
      };
      const isSent = await desk.press(
        'send',
        async () => {
          const end = await findOrStore(
            token,
            {
              path: SHARES,
              form: sentKey,
              newKey: sentKey,
              content,
              send: ({ idempotencyKey }) =>
                mutateAuthedResource('POST', SHARES, token, { ...content, client_request_key: idempotencyKey }),
            },
            {
              alike: () => (getState().shares.value ?? []).filter((share) => isShareOf(share, location.capturedAt)),
              idOf: ({ id }) => id,
              async readAgain() {
                const shares = await read();
                if (shares.status !== 'ready') throw new Error(shares.message);
              },
            },
          );
          await stored.remove();
          // A landmark typed from now on belongs to the next pin.
          if (requestKey === sentKey) requestKey = '';
          return end.status === 'stored' || end.isAsSent ? undefined : earlierWords(t);
        },
        (error) =>
          unansweredWords(error, t) ??
          failureWords(error, t, [
            'Mahali hapakutumwa. Tuma tena: hapatatumwa mara mbili.',
            'Location was not sent. The draft is still on this phone. Retry will not create a second share if the first one arrived.',
          ]),
      );
      // A pin that was set meanwhile hasn't been sent.
      if (getState().location === location) setState({ sendState: isSent ? 'sent' : 'failed' });
      else {
        setState({ sendState: 'idle' });
        await save();
      }
    },
  };
}
