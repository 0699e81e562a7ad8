import { createContext, use, useEffect, useSyncExternalStore } from 'react';

import { createDashboardLoad, type DashboardLoad } from './dashboardLoad';
import type { DashboardRead } from './knownDashboard';

/** Outside of the home screen nothing is read. */
export const DashboardLoadContext = createContext<DashboardLoad>(createDashboardLoad({ token: null, role: '' }));

/**
 * Has these lists read while the part that shows them is there: before that, nobody waits for them. Tells whether
 * one that is missing may still come. `reads` must stay the same array.
 */
export function useDashboardLists(reads: readonly DashboardRead[]): boolean {
  const load = use(DashboardLoadContext);
  useEffect(() => load.need(reads), [load, reads]);
  return useSyncExternalStore(load.subscribe, () => load.read().isReading);
}
