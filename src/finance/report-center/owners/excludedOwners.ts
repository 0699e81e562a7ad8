import { createStore, type StoreApi } from 'zustand/vanilla';

import { keyValueStore } from '@/platform/keyValueStore';

const KEY = 'qim_truck_owner_export_excluded_ids';

/** Owners that are left out of the exported list. All users of the device share this choice. */
export interface ExcludedOwners {
  readonly store: StoreApi<ReadonlySet<string>>;
  setIncluded(ids: readonly string[], isIncluded: boolean): Promise<void>;
}

export function createExcludedOwners(): ExcludedOwners {
  const store = createStore<ReadonlySet<string>>(() => new Set());
  const isRead = keyValueStore.get(KEY).then(
    (text) => {
      store.setState(readIds(text), true);
      return true;
    },
    () => false,
  );
  return {
    store,
    async setIncluded(ids, isIncluded) {
      const change = (excluded: ReadonlySet<string>): ReadonlySet<string> => {
        const changed = new Set(excluded);
        for (const id of ids) isIncluded ? changed.delete(id) : changed.add(id);
        return changed;
      };
      // If the saved choice can't be loaded, don't overwrite it: the other excluded owners would be lost.
      const mayWrite = await isRead;
      store.setState(change(store.getState()), true);
      if (!mayWrite) return;
      await keyValueStore.update(KEY, (text) => JSON.stringify([...change(readIds(text))])).catch(() => {});
    },
  };
}

function readIds(text: string | null): ReadonlySet<string> {
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    const ids = Array.isArray(stored) ? stored : [];
    return new Set(ids.filter((id): id is string => typeof id === 'string' && id.trim() !== ''));
  } catch {
    return new Set();
  }
}
