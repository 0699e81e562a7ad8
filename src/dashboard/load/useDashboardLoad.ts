import { useEffect, useState, useSyncExternalStore } from 'react';

import { useFollowedReads } from '@/core/server-calls/useFreshReads';
import { useAuth } from '@/core/session/useAuth';

import { createDashboardLoad, type DashboardLoad } from './dashboardLoad';
import type { DashboardLoadState } from './dashboardState';

/** The data belongs to one session, so give the calling component the token as its key. */
export function useDashboardLoad(): DashboardLoadState & { readonly load: DashboardLoad } {
  const { token, currentRole } = useAuth();
  const [load] = useState(() => createDashboardLoad({ token, role: currentRole }));
  const state = useSyncExternalStore(load.subscribe, load.read);
  useEffect(() => load.start(), [load]);
  useFollowedReads(load.followed);
  return { ...state, load };
}
