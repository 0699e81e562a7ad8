import type { Desk } from '@/core/desks/desk';
import { fieldText } from '@/core/json/jsonRecord';
import { createStoredDraft, ownerOf } from '@/core/requests/storedDraft';

import type { DieselDraft, DieselRoad, DieselSnapshot, DieselState } from './dieselState';

export type KeptDraft = ReturnType<typeof createKeptDraft>;

/** What is typed lies on the phone until it has arrived, with the key under which it is sent. */
export function createKeptDraft({ store }: Desk<DieselState>, { token, tripId, routeId }: DieselRoad) {
  const stored = createStoredDraft(`harbo.dieselDraft.${tripId ?? 'none'}.${routeId ?? 'none'}`, token);
  // Drivers share phones, and may follow each other on a route.
  const firstKey = ['dsl', tripId ?? 'x', routeId ?? 'x', ownerOf(token)].filter(Boolean).join('-');
  const timedKey = () => `${firstKey}-${Date.now()}`;
  let restored: Promise<unknown> = Promise.resolve();
  let requestKey = '';
  /** What was sent last since the panel was opened. */
  let asked: DieselDraft | null = null;

  async function save(): Promise<void> {
    await restored;
    await stored.save({ ...store.getState().draft, requestKey });
  }

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    if (!kept) return;
    requestKey ||= fieldText(kept.requestKey);
    const { draft } = store.getState();
    // What was typed while the draft was read stays.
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
      asked = draft;
    },
    /** On a new phone, the first key may be that of a request which is open already. */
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
    /** The next request is another one. What has arrived leaves the form, but for what was typed since. */
    async startAnew(hasArrived: boolean): Promise<void> {
      await restored;
      // First the old key goes: were it kept with the next draft, that one would be taken for this request.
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
