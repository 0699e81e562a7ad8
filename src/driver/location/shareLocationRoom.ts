import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { recordsIn } from '@/core/json/jsonRecord';

import type { ShareLocationProps } from '../driverPanels';
import type { CapturedLocation, LocationFailure } from './capturedLocation';
import { type LocationShare, readLocationShare } from './locationShare';

export const SHARES = '/trips/location-shares';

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

/** Whose place is shared. */
export type SharedTrip = Pick<ShareLocationProps, 'token' | 'truckId' | 'tripId'>;

/** What all parts of the desk work with. */
export type ShareLocationRoom = ReturnType<typeof createShareLocationRoom>;

export function createShareLocationRoom({ token, truckId, tripId }: SharedTrip) {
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

  return {
    token,
    truckId,
    tripId,
    desk,
    /** Fails when the shares can't be read. */
    async readAgain(): Promise<void> {
      const shares = await read();
      if (shares.status !== 'ready') throw new Error(shares.message);
    },
  };
}
