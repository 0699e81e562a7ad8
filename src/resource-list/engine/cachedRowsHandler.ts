import type { RequestPass } from '@/core/actions/latestRequestGuard';
import type { ModuleListCacheEntry } from '@/core/caches/listCaches';
import { hasSameEntries } from '@/core/json/hasSameEntries';
import { waitUntilIdle } from '@/platform/appState';

import { findCachedListInMemory, loadCachedList, loadFirstRowsFromCache } from './cachedLists';
import { type ListTarget, prepareLoadedRows } from './listTarget';
import type { LoadedRowsStore } from './loadedRowsStore';

const NO_FIRST_ROWS = { rows: [], savedAt: null, loading: 'first' } as const;

export type CachedRowsHandler = ReturnType<typeof createCachedRowsHandler>;

/** Shows cached rows until the server answers. */
export function createCachedRowsHandler({ list, state, write, applyChanges, prepareForSearch }: LoadedRowsStore) {
  function show(wanted: ListTarget, { items, savedAt }: ModuleListCacheEntry): void {
    // A record may have been changed after the first rows appeared, so apply the changes again.
    write({ rows: applyChanges(prepareLoadedRows(wanted, items)), savedAt, appliedFilters: {}, loadError: null });
    prepareForSearch();
  }

  /** Shows the first rows of a long cached list, so that the user doesn't wait for thousands. */
  async function showFirst(wanted: ListTarget, mine: RequestPass): Promise<void> {
    const first = await loadFirstRowsFromCache(wanted);
    if (!first || !mine.current) return;
    write({ rows: prepareLoadedRows(wanted, first.items), savedAt: first.savedAt, loading: 'rest' });
    // If the list sorts or filters its rows, later ones would land between these. Then wait for all of them.
    if (hasSameEntries(list.rows('visible'), state().rows)) await waitUntilIdle();
    else write(NO_FIRST_ROWS);
  }

  return {
    async showUntilAnswered(wanted: ListTarget, mine: RequestPass): Promise<void> {
      const inMemory = findCachedListInMemory(wanted);
      if (!inMemory) await showFirst(wanted, mine);
      const cached = inMemory ?? (await loadCachedList(wanted));
      if (!mine.current) return;
      if (!cached) {
        // Another tab may have deleted the cached list. Its first rows would look like the whole list.
        if (state().loading === 'rest') write(NO_FIRST_ROWS);
        return;
      }
      show(wanted, cached);
      write({ loading: 'reload' });
      await waitUntilIdle();
    },

    /** Old rows are better than none, as long as the list says how old they are. */
    async showOfAnyAge(wanted: ListTarget, mine: RequestPass): Promise<void> {
      const cached = await loadCachedList(wanted, Number.POSITIVE_INFINITY);
      if (cached && mine.current) show(wanted, cached);
    },
  };
}
