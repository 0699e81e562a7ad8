import type { StoreApi } from 'zustand/vanilla';

import {
  loadDashboardCache,
  loadDashboardLists,
  saveDashboardCache,
  saveDashboardLists,
} from '@/core/caches/screenSnapshots';

import type { MergedDashboardState } from './dashboardState';
import { addSavedLists, buildDashboardSnapshot, restoreDashboardFigures } from './mergedDashboardData';

/** The home screen's data on the device. Shown until the server answers, and while there is no connection. */
export function createDashboardSnapshotStore(store: StoreApi<MergedDashboardState>, isOver: () => boolean) {
  let savedAt = 0;
  let lists: Promise<void> | undefined;

  async function readLists(): Promise<void> {
    const saved = savedAt > 0 ? await loadDashboardLists() : null;
    if (saved && !isOver()) store.setState(({ data }) => ({ data: addSavedLists(data, saved) }));
  }

  return {
    /** When the copy was saved; 0 if there is none. */
    savedAt: () => savedAt,

    async showFigures(): Promise<void> {
      const saved = await loadDashboardCache();
      if (!saved || isOver()) return;
      ({ savedAt } = saved);
      store.setState({ data: restoreDashboardFigures(saved.payload), loading: false });
    },

    /** Loads the lists only once, because the data on screen is newer after that. */
    showLists(): void {
      lists ??= readLists();
    },
    /** Resolves when the saved lists are on screen, if a section needs them. */
    listsShown: async () => lists,

    async renew(): Promise<void> {
      savedAt = Date.now();
      const stored = buildDashboardSnapshot(store.getState().data);
      await saveDashboardCache(stored.figures);
      // If no section has needed the lists, the saved ones stay as they are.
      if (lists && !isOver()) await saveDashboardLists(stored.lists);
    },
  };
}
