import { createContext, use, useEffect, useSyncExternalStore } from 'react';

import { canPostFinancialDocument } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';

import { createDashboardLoader, type DashboardLoader } from './dashboardLoader';
import type { DashboardRequest } from './mergedDashboardData';

/** The default loads nothing. It is used outside the home screen. */
export const DashboardLoaderContext = createContext<DashboardLoader>(createDashboardLoader({ token: null, role: '' }));

/**
 * Loads these lists while the calling component is mounted. Returns whether a missing list may still arrive. `reads`
 * must stay the same array.
 */
export function useDashboardLists(reads: readonly DashboardRequest[]): boolean {
  const load = use(DashboardLoaderContext);
  useEffect(() => load.need(reads), [load, reads]);
  return useSyncExternalStore(load.subscribe, () => load.read().isReading);
}

const CEO_SUMMARY: readonly DashboardRequest[] = ['ceoSummary'];
const NOTHING: readonly DashboardRequest[] = [];

/**
 * Like `useDashboardLists`, for the company's balances. The server refuses them to clerks, HR managers and suppliers.
 */
export function useCeoSummary(): boolean {
  const { currentRoles } = useAuth();
  return useDashboardLists(canPostFinancialDocument(currentRoles) ? CEO_SUMMARY : NOTHING);
}
