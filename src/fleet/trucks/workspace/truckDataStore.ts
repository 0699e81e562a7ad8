import { createStore } from 'zustand/vanilla';

import { loadSavedRecord, saveRecord } from '@/core/caches/savedRecord';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { buildTruckSnapshot, EMPTY_TRUCK_DATA, type TruckData, withStoredTruckData } from './truckData';

export interface TrucksState {
  readonly dataByTruckId: ReadonlyMap<string, TruckData>;
  /** All routes of the company, for trips that come without their own. */
  readonly routes: readonly JsonRecord[] | null;
  /** Increases with each change of a truck, so that the workspace shows the change at once. */
  readonly changes: number;
}

/** The most trucks in memory. Others opened earlier are loaded from the device again. */
const MOST_FILES = 30;

export type TruckDataStore = ReturnType<typeof createTruckDataStore>;

export function createTruckDataStore(userId: string) {
  const store = createStore<TrucksState>(() => ({ dataByTruckId: new Map(), routes: null, changes: 0 }));
  /** The loading of each truck's stored data. Nothing may be saved before it has finished. */
  const restored = new Map<string, Promise<void>>();
  let isOpen = true;
  const storeKey = (truckId: string) => `@ceo_harbo_truck_detail_v2:${userId}:${truckId}`;

  function change(truckId: string, next: (file: TruckData) => Partial<TruckData>): void {
    const file = store.getState().dataByTruckId.get(truckId);
    if (!isOpen || !file) return;
    store.setState(({ dataByTruckId }) => ({
      dataByTruckId: new Map(dataByTruckId).set(truckId, { ...file, ...next(file) }),
    }));
  }

  async function restore(truckId: string): Promise<void> {
    const stored = await loadSavedRecord(storeKey(truckId));
    if (stored) change(truckId, (file) => withStoredTruckData(file, stored));
  }

  return {
    store,
    change,
    isOpen: () => isOpen,
    fileOf: (truckId: string) => store.getState().dataByTruckId.get(truckId) ?? EMPTY_TRUCK_DATA,

    /**
     * Returns true if the truck was already in memory. Moves it to the end, because the first ones are dropped when
     * there are too many.
     */
    open(truckId: string, summary?: JsonRecord): boolean {
      const isKnown = store.getState().dataByTruckId.has(truckId);
      store.setState(({ dataByTruckId }) => {
        const file = dataByTruckId.get(truckId) ?? EMPTY_TRUCK_DATA;
        const others = [...dataByTruckId].filter(([id]) => id !== truckId).slice(1 - MOST_FILES);
        return { dataByTruckId: new Map([...others, [truckId, summary ? { ...file, summary } : file]]) };
      });
      if (!isKnown && userId) restored.set(truckId, restore(truckId));
      return isKnown;
    },
    /** Resolves once the device's stored data is in memory. */
    restored: (truckId: string) => restored.get(truckId),

    async keep(truckId: string): Promise<void> {
      await restored.get(truckId);
      const file = store.getState().dataByTruckId.get(truckId);
      if (isOpen && userId && file) await saveRecord(storeKey(truckId), Date.now(), { ...buildTruckSnapshot(file) });
    },
    close(): void {
      isOpen = false;
    },
  };
}
