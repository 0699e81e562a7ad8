import { createStore, type StoreApi } from 'zustand/vanilla';

import { loadSavedRecord, savedRows, saveRecord } from '@/core/caches/savedRecord';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';

export interface TruckTab {
  readonly truckId: string;
  /** The truck's row in the list that it was opened from. */
  readonly truckSummary: JsonRecord | null;
}

/** The trucks that the user has open, in the order in which they were opened. */
export interface OpenTrucks {
  readonly tabs: readonly TruckTab[];
  readonly activeTruckId: string;
}

export const NO_OPEN_TRUCKS: OpenTrucks = { tabs: [], activeTruckId: '' };

/** This entry in the device's storage is deleted at each sign-in and sign-out. */
const KEY = 'qim_trucks_open_tabs_v1';

/** If the truck is already open, it keeps its place, and also its row unless there is a newer one. */
export function withOpenTruck({ tabs }: OpenTrucks, truckId: string, truckSummary: JsonRecord | null): OpenTrucks {
  const isOpen = tabs.some((tab) => tab.truckId === truckId);
  return {
    tabs: isOpen
      ? tabs.map((tab) => (tab.truckId === truckId && truckSummary ? { truckId, truckSummary } : tab))
      : [...tabs, { truckId, truckSummary }],
    activeTruckId: truckId,
  };
}

export function removeOpenTruck({ tabs, activeTruckId }: OpenTrucks, truckId: string): OpenTrucks {
  const left = tabs.filter((tab) => tab.truckId !== truckId);
  return { tabs: left, activeTruckId: activeTruckId === truckId ? (left.at(-1)?.truckId ?? '') : activeTruckId };
}

/** The stored trucks, followed by those that were opened before the stored ones had loaded. */
export function mergeOpenTrucks(stored: OpenTrucks, opened: OpenTrucks): OpenTrucks {
  const joined = opened.tabs.reduce((open, tab) => withOpenTruck(open, tab.truckId, tab.truckSummary), stored);
  return { tabs: joined.tabs, activeTruckId: opened.activeTruckId || stored.activeTruckId };
}

function readStored(stored: JsonRecord): OpenTrucks {
  const tabs = (savedRows(stored.tabs) ?? []).map((tab) => ({
    truckId: fieldText(tab.truckId),
    truckSummary: nestedRecord(tab, 'truckSummary'),
  }));
  return { tabs: tabs.filter(({ truckId }) => truckId !== ''), activeTruckId: fieldText(stored.activeTruckId) };
}

export interface TruckTabsStore {
  readonly store: StoreApi<OpenTrucks>;
  /** Reopens the trucks of the last visit. */
  restore(): Promise<void>;
  change(next: (open: OpenTrucks) => OpenTrucks): void;
}

export function createTruckTabsStore(): TruckTabsStore {
  const store = createStore<OpenTrucks>(() => NO_OPEN_TRUCKS);
  let isRestored = false;
  // Saves nothing before the stored trucks are loaded, because that would overwrite them.
  const keep = () => isRestored && void saveRecord(KEY, Date.now(), { ...store.getState() });
  return {
    store,
    async restore() {
      const stored = await loadSavedRecord(KEY);
      if (isRestored) return;
      isRestored = true;
      if (stored) store.setState(mergeOpenTrucks(readStored(stored), store.getState()));
      keep();
    },
    change(next) {
      store.setState(next);
      keep();
    },
  };
}
