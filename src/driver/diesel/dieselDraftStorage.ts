import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { createStoredDraft, readTokenUserId } from '@/core/requests/storedDraft';
import type { ViewModel } from '@/core/view-models/viewModel';

import type { DieselDraft, DieselRequestTrip, DieselSnapshot, DieselState } from './dieselState';

export type DieselDraftStorage = ReturnType<typeof createDieselDraftStorage>;

/** Saves the typed request on the phone until the office has received it, with the idempotency key for sending it. */
export function createDieselDraftStorage(
  { store }: ViewModel<DieselState>,
  { token, tripId, routeId }: DieselRequestTrip,
) {
  const stored = createStoredDraft(`harbo.dieselDraft.${tripId ?? 'none'}.${routeId ?? 'none'}`, token);
  // Includes the driver, because two drivers may use the same phone on the same route.
  const firstKey = ['dsl', tripId ?? 'x', routeId ?? 'x', readTokenUserId(token)].filter(Boolean).join('-');
  const timedKey = () => `${firstKey}-${Date.now()}`;
  let restored: Promise<unknown> = Promise.resolve();
  let requestKey = '';
  /** The draft as it was last sent. Saved too, because the answer may be lost and the app restarted. */
  let asked: JsonRecord | null = null;

  async function save(): Promise<void> {
    await restored;
    await stored.save({ ...store.getState().draft, requestKey, asked });
  }

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    if (!kept) return;
    requestKey ||= fieldText(kept.requestKey);
    if (isJsonRecord(kept.asked)) asked ??= kept.asked;
    const { draft } = store.getState();
    // Doesn't overwrite what the driver has typed while the draft was loading.
    const text = (name: keyof DieselDraft) => draft[name] || (typeof kept[name] === 'string' ? kept[name] : '');
    store.setState({
      draft: {
        litres: text('litres'),
        reason: text('reason'),
        odometer: text('odometer'),
        remaining: text('remaining'),
        additional: text('additional'),
      },
    });
  }

  return {
    save,
    async restore(): Promise<void> {
      restored = bringBack();
      await restored;
    },
    noteSent(draft: DieselDraft): void {
      asked = { ...draft };
      void save();
    },
    /** Returns the key for the next request. On a new phone, the first key may already belong to an open request. */
    async knownKey(snapshot: () => Promise<DieselSnapshot>): Promise<string> {
      await restored;
      if (!requestKey) {
        const { unresolved } = await snapshot();
        requestKey = unresolved ? timedKey() : firstKey;
        await save();
      }
      return requestKey;
    },
    isFirstKey: (key: string) => key === firstKey,
    async changeKey(): Promise<void> {
      requestKey = timedKey();
      await save();
    },
    /**
     * Prepares the next request under a new key. If the last one has arrived, its values are cleared, but not what was
     * typed since.
     */
    async startAnew(hasArrived: boolean): Promise<void> {
      await restored;
      // Removes the old key first. Saved with the next draft, it would make the next request count as a duplicate.
      await stored.remove();
      requestKey = timedKey();
      const { draft } = store.getState();
      const left = (name: 'litres' | 'additional') => (asked && draft[name] !== asked[name] ? draft[name] : '');
      if (hasArrived) {
        store.setState({ draft: { ...draft, litres: left('litres'), additional: left('additional') } });
      }
      await save();
    },
  };
}
