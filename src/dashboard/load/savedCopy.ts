import type { StoreApi } from 'zustand/vanilla';

import {
  loadDashboardCache,
  loadDashboardLists,
  saveDashboardCache,
  saveDashboardLists,
} from '@/core/caches/screenSnapshots';

import type { KnownState } from './dashboardState';
import { restoredFigures, storedDashboard, withStoredLists } from './knownDashboard';

/** What the device has kept of the home screen, until the server answers and when it doesn't. */
export function createSavedCopy(store: StoreApi<KnownState>, isOver: () => boolean) {
  let savedAt = 0;
  let lists: Promise<void> | undefined;

  async function readLists(): Promise<void> {
    const saved = savedAt > 0 ? await loadDashboardLists() : null;
    if (saved && !isOver()) store.setState(({ data }) => ({ data: withStoredLists(data, saved) }));
  }

  return {
    /** 0 when there is none. */
    savedAt: () => savedAt,

    async showFigures(): Promise<void> {
      const saved = await loadDashboardCache();
      if (!saved || isOver()) return;
      ({ savedAt } = saved);
      store.setState({ data: restoredFigures(saved.payload), loading: false });
    },

    /** Once: what is known by then is newer. */
    showLists(): void {
      lists ??= readLists();
    },
    /** Ends when the lists show, if somebody has asked for them. */
    listsShown: async () => lists,

    async renew(): Promise<void> {
      savedAt = Date.now();
      const stored = storedDashboard(store.getState().data);
      await saveDashboardCache(stored.figures);
      // Those that nobody has opened lie on the device as they were.
      if (lists && !isOver()) await saveDashboardLists(stored.lists);
    },
  };
}
