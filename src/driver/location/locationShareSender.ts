import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { earlierVersionMessage, findOrSendRequest, unansweredRequestMessage } from '@/core/requests/sendRequestOnce';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';

import type { CapturedLocation } from '../device-location/capturedLocation';
import type { LocationDraftStorage } from './locationDraftStorage';
import { isLocationStale, isShareCapturedAt } from './locationShare';
import { LOCATION_SHARES_PATH, type ShareLocationInternals } from './shareLocationInternals';

/** Sends a pin to the office exactly once, even if an answer is lost. */
export function createLocationShareSender(
  { token, truckId, tripId, viewModel, reload }: ShareLocationInternals,
  draftStorage: LocationDraftStorage,
) {
  const { getState, setState } = viewModel.store;

  /** Returns a message for the driver if the office has received an earlier version of this pin instead. */
  async function post(location: CapturedLocation, landmark: string, t: DriverText): Promise<string | undefined> {
    const key = draftStorage.requestKey();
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
    const end = await findOrSendRequest(
      token,
      {
        path: LOCATION_SHARES_PATH,
        form: key,
        newKey: key,
        content,
        send: ({ idempotencyKey }) =>
          mutateAuthedResource('POST', LOCATION_SHARES_PATH, token, { ...content, client_request_key: idempotencyKey }),
      },
      {
        findSimilar: () =>
          (getState().shares.value ?? []).filter((share) => isShareCapturedAt(share, location.capturedAt)),
        readId: ({ id }) => id,
        reload,
      },
    );
    await draftStorage.forget(key);
    return end.status === 'stored' || end.isAsSent ? undefined : earlierVersionMessage(t);
  }

  return {
    async send(t: DriverText): Promise<void> {
      const { location, landmark, sendState, latitude, longitude } = getState();
      if (!truckId || !location || sendState === 'sending' || sendState === 'sent') return;
      if (latitude.trim() || longitude.trim()) {
        const text = t(
          'Haijatumwa. Bonyeza "Tumia namba hizi" ili kutuma mahali ulipoandika, au futa namba hizo.',
          'Not sent. Press "Use typed location" to send the place you typed, or clear the numbers.',
        );
        setState({ message: { text, isError: true } });
        return;
      }
      if (isLocationStale(location)) {
        const text = t(
          'Haijatumwa, kwa sababu location hii ni ya zamani. Tafuta tena mahali ulipo sasa, kisha tuma.',
          'This draft has not been sent. Capture a fresh location before sending.',
        );
        setState({ isStale: true, message: { text, isError: true } });
        return;
      }
      setState({ sendState: 'sending', message: NO_MESSAGE });
      const isSent = await viewModel.runAction(
        'send',
        () => post(location, landmark, t),
        (error) =>
          unansweredRequestMessage(error, t) ??
          formatRequestFailure(error, t, [
            'Location yako haikutumwa, lakini imehifadhiwa kwenye simu hii. Tuma tena. Haitatumwa mara mbili.',
            'Location was not sent. The draft is still on this phone. Retry will not create a second share if the first one arrived.',
          ]),
      );
      // If the driver has set another pin meanwhile, that one hasn't been sent yet.
      if (getState().location === location) setState({ sendState: isSent ? 'sent' : 'failed' });
      else {
        setState({ sendState: 'idle' });
        await draftStorage.save();
      }
    },
  };
}
