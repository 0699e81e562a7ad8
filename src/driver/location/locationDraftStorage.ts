import { fieldText } from '@/core/json/jsonRecord';
import { createStoredDraft } from '@/core/requests/storedDraft';

import { readCapturedLocation } from '../device-location/capturedLocation';
import { isLocationStale } from './locationShare';
import type { ShareLocationInternals } from './shareLocationInternals';

export type LocationDraftStorage = ReturnType<typeof createLocationDraftStorage>;

/** Saves the pin and its landmark on the phone until they are sent. */
export function createLocationDraftStorage({ token, viewModel }: ShareLocationInternals) {
  const { getState, setState } = viewModel.store;
  const stored = createStoredDraft('harbo.driverLocationShareDraft', token);
  let restored: Promise<unknown> = Promise.resolve();
  let requestKey = '';

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    if (!kept) return;
    const location = readCapturedLocation(kept.location);
    requestKey = fieldText(kept.requestKey);
    setState((state) => ({
      landmark: state.landmark || (typeof kept.landmark === 'string' ? kept.landmark : ''),
      location: state.location ?? location,
      isStale: location !== null && isLocationStale(location),
    }));
  }

  return {
    requestKey: () => requestKey,
    async restore(): Promise<void> {
      restored = bringBack();
      await restored;
    },
    async save(): Promise<void> {
      await restored;
      const { landmark, location } = getState();
      await stored.save({ landmark, location, requestKey });
    },
    /** Each pin gets its own key. Under the same key, the server would take a new position for a duplicate. */
    beginAnother(): void {
      requestKey = `loc-${Date.now()}-${Math.random().toString(16).slice(2)}`;
    },
    async forget(sentKey: string): Promise<void> {
      await stored.remove();
      // A landmark that is typed after this belongs to the next pin.
      if (requestKey === sentKey) requestKey = '';
    },
  };
}
