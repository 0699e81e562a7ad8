import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import type { TruckList } from './truckData';
import type { TruckDataStore } from './truckDataStore';

type Rows = readonly JsonRecord[];

export type TruckLoad = ReturnType<ReturnType<typeof createTruckLoadTracker>['begin']>;

/** Several loads of the same truck can run at once. An older one never replaces data from a newer one. */
export function createTruckLoadTracker({ change }: TruckDataStore) {
  /** The number of the load that last delivered each part of each truck. */
  const delivered = new Map<string, number>();
  let lastLoad = 0;
  /** The newest load of each truck. Loads up to `lastOutdated` may lack recent changes. */
  const begun = new Map<string, number>();
  let lastOutdated = 0;

  return {
    /** Call this after something was saved, because the running loads may lack it. */
    outdate(): void {
      lastOutdated = lastLoad;
    },
    isUpToDate: (truckId: string) => (begun.get(truckId) ?? 0) > lastOutdated,

    begin(truckId: string) {
      lastLoad += 1;
      const mine = lastLoad;
      begun.set(truckId, mine);
      const failures: unknown[] = [];
      const isNewest = (part: TruckList | 'truck') => (delivered.get(`${part} ${truckId}`) ?? 0) <= mine;
      return {
        /** Why some parts couldn't be loaded. */
        failures,
        takeTruck(truck: JsonRecord | null): void {
          if (!truck || !isNewest('truck')) return;
          delivered.set(`truck ${truckId}`, mine);
          change(truckId, (file) => ({ truck: isSameData(file.truck, truck) ? file.truck : truck }));
        },
        takeList(name: TruckList, rows: Rows): void {
          if (!isNewest(name)) return;
          delivered.set(`${name} ${truckId}`, mine);
          change(truckId, ({ current, ...file }) => ({
            // Keeping the old array avoids working out everything that depends on it again.
            [name]: isSameData(file[name], rows) ? file[name] : rows,
            current: mine <= lastOutdated || current.includes(name) ? current : [...current, name],
          }));
        },
        missList(name: TruckList, error: unknown): void {
          failures.push(error);
          if (!isNewest(name)) return;
          change(truckId, ({ current }) => ({ current: current.filter((known) => known !== name) }));
        },
      };
    },
  };
}
