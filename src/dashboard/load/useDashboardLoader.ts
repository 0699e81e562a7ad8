import { useEffect, useState, useSyncExternalStore } from 'react';

import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';

import { createDashboardLoader, type DashboardLoader } from './dashboardLoader';
import type { DashboardLoadState } from './dashboardState';

/** The data belongs to one session, so give the calling component the token as its key. */
export function useDashboardLoader(): DashboardLoadState & { readonly load: DashboardLoader } {
  const { token, currentRole } = useAuth();
  const [load] = useState(() => createDashboardLoader({ token, role: currentRole }));
  const state = useSyncExternalStore(load.subscribe, load.read);
  useEffect(() => load.start(), [load]);
  useAutoReloadLifecycle(load.followed);
  return { ...state, load };
}
