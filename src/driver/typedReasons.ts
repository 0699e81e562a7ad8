import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readTokenUserId } from '@/core/requests/storedDraft';

/** Why a repair isn't finished, as the driver has typed it, by the id of the report or job. */
type Reasons = Readonly<Record<string, string>>;

interface ReasonStore {
  getState(): { readonly reasons: Reasons };
  setState(part: { readonly reasons: Reasons }): void;
}

const entries = createStoredEntries<Reasons>('harbo.repairReasons.v1', (stored) =>
  isJsonRecord(stored)
    ? Object.fromEntries(Object.entries(stored).map(([id, reason]) => [id, fieldText(reason)]))
    : null,
);

/** Saves the typed reasons on the phone until the office has received them, and restores them. */
export function createTypedReasons(store: ReasonStore, panel: 'breakdown' | 'service', token: string) {
  // Drivers share phones.
  const place = () => scopedStorageKey(`${panel} ${readTokenUserId(token)}`);
  void entries.get(place()).then((kept) => {
    // Doesn't overwrite what the driver has typed meanwhile.
    store.setState({ reasons: { ...kept, ...store.getState().reasons } });
  });
  return {
    /** Call this with an empty text when the office has received the reason. */
    typeReason(id: string, text: string): void {
      store.setState({ reasons: { ...store.getState().reasons, [id]: text } });
      void entries.change(place(), (kept) => {
        const { [id]: _, ...others } = kept ?? {};
        return text ? { ...others, [id]: text } : others;
      });
    },
  };
}
