import { useEffect, useState, useSyncExternalStore } from 'react';

import { useFollowedReads } from '@/core/server-calls/useFreshReads';
import { useAuth } from '@/core/session/useAuth';

import { createDashboardLoad, type DashboardLoad } from './dashboardLoad';
import type { DashboardLoadState } from './dashboardState';

/** The component that holds it belongs to one session: give it the token as its key. */
export function useDashboardLoad(): DashboardLoadState & { readonly load: DashboardLoad } {
  const { token, currentRole } = useAuth();
  const [load] = useState(() => createDashboardLoad({ token, role: currentRole }));
  const state = useSyncExternalStore(load.subscribe, load.read);
  useEffect(() => load.start(), [load]);
  useFollowedReads(load.followed);
  return { ...state, load };
}
