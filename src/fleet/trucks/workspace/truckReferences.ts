import { createStore, type StoreApi } from 'zustand/vanilla';

import { failed, isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { loadModuleListCache } from '@/core/caches/listCaches';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { createRowFetcher, REFERENCE_SOURCES } from '@/resource-list/engine/referenceSources';

type Rows = readonly JsonRecord[];

export type TruckReferenceName = 'truckOwners' | 'registrationNames' | 'trailers' | 'trackingProfiles';
export type TruckReferences = Readonly<Record<TruckReferenceName, Loaded<Rows>>>;

/** The lists for choosing a truck's owner, trailer and so on. All trucks share them, so they load only once. */
export interface TruckReferenceViewModel {
  readonly store: StoreApi<TruckReferences>;
  /** Never throws. Reloads a list that has already loaded only if `forced` is set. */
  load(names: readonly TruckReferenceName[], options?: { readonly forced?: boolean }): Promise<void>;
}

export function createTruckReferenceViewModel(token: string, userKey: string): TruckReferenceViewModel {
  const store = createStore<TruckReferences>(() => ({
    truckOwners: LOADING,
    registrationNames: LOADING,
    trailers: LOADING,
    trackingProfiles: LOADING,
  }));
  const write = (name: TruckReferenceName, next: (before: Loaded<Rows>) => Loaded<Rows>) =>
    store.setState((state) => ({ [name]: next(state[name]) }));
  const underWay = new Map<TruckReferenceName, Promise<void>>();

  async function read(name: TruckReferenceName): Promise<void> {
    const source = REFERENCE_SOURCES[name];
    if (!store.getState()[name].value) {
      const saved = source.cacheKey ? await loadModuleListCache(source.cacheKey, userKey) : null;
      // Shows the cached list until the server answers. It isn't "ready", so a failed request is made again.
      if (saved)
        write(name, (before) => (before.value ? before : { status: 'failed', value: saved.items, message: '' }));
    }
    try {
      const rows = await source.fetch(createRowFetcher(token, true), () => {});
      write(name, () => ready(rows));
    } catch (error) {
      write(name, (before) => failed(before, parseApiError(error, `Couldn't load ${source.label}.`)));
    }
  }

  return {
    store,
    async load(names, { forced = false } = {}) {
      await Promise.all(
        names.map((name) => {
          if (!forced && isReady(store.getState()[name])) return undefined;
          const running = underWay.get(name) ?? read(name).finally(() => underWay.delete(name));
          underWay.set(name, running);
          return running;
        }),
      );
    },
  };
}
