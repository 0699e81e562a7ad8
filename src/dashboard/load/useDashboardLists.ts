import { createContext, use, useEffect, useSyncExternalStore } from 'react';

import { createDashboardLoad, type DashboardLoad } from './dashboardLoad';
import type { DashboardRead } from './knownDashboard';

/** The default loads nothing. It is used outside the home screen. */
export const DashboardLoadContext = createContext<DashboardLoad>(createDashboardLoad({ token: null, role: '' }));

/**
 * Loads these lists while the calling component is mounted. Returns whether a missing list may still arrive. `reads`
 * must stay the same array.
 */
export function useDashboardLists(reads: readonly DashboardRead[]): boolean {
  const load = use(DashboardLoadContext);
  useEffect(() => load.need(reads), [load, reads]);
  return useSyncExternalStore(load.subscribe, () => load.read().isReading);
}
