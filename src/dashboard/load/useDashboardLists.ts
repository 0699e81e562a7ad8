import { createContext, use, useEffect, useSyncExternalStore } from 'react';

import { canPostFinancialDocument } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';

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

const CEO_SUMMARY: readonly DashboardRead[] = ['ceoSummary'];
const NOTHING: readonly DashboardRead[] = [];

/** Like `useDashboardLists`, for the company's balances. The server refuses them to clerks, HR managers and suppliers. */
export function useCeoSummary(): boolean {
  const { currentRoles } = useAuth();
  return useDashboardLists(canPostFinancialDocument(currentRoles) ? CEO_SUMMARY : NOTHING);
}
