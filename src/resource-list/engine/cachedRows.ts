import type { GatePass } from '@/core/actions/latestGate';
import type { ModuleListCacheEntry } from '@/core/caches/listCaches';
import { sameEntries } from '@/core/json/sameEntries';
import { afterInteractions } from '@/platform/appState';

import { cachedListInMemory, cachedListOnDevice, firstCachedRows } from './cachedLists';
import { type ListTarget, preparedRows } from './listTarget';
import type { LoadedRows } from './loadedRows';

const NO_FIRST_ROWS = { rows: [], savedAt: null, loading: 'first' } as const;

export type CachedRows = ReturnType<typeof createCachedRows>;

/** Shows cached rows until the server answers. */
export function createCachedRows({ list, state, write, applyChanges, prepareForSearch }: LoadedRows) {
  function show(wanted: ListTarget, { items, savedAt }: ModuleListCacheEntry): void {
    // A record may have been changed after the first rows appeared, so apply the changes again.
    write({ rows: applyChanges(preparedRows(wanted, items)), savedAt, answered: {}, loadError: null });
    prepareForSearch();
  }

  /** Shows the first rows of a long cached list, so that the user doesn't wait for thousands. */
  async function showFirst(wanted: ListTarget, mine: GatePass): Promise<void> {
    const first = await firstCachedRows(wanted);
    if (!first || !mine.current) return;
    write({ rows: preparedRows(wanted, first.items), savedAt: first.savedAt, loading: 'rest' });
    // If the list sorts or filters its rows, later ones would land between these. Then wait for all of them.
    if (sameEntries(list.rows('visible'), state().rows)) await afterInteractions();
    else write(NO_FIRST_ROWS);
  }

  return {
    async showUntilAnswered(wanted: ListTarget, mine: GatePass): Promise<void> {
      const inMemory = cachedListInMemory(wanted);
      if (!inMemory) await showFirst(wanted, mine);
      const cached = inMemory ?? (await cachedListOnDevice(wanted));
      if (!mine.current) return;
      if (!cached) {
        // Another tab may have deleted the cached list. Its first rows would look like the whole list.
        if (state().loading === 'rest') write(NO_FIRST_ROWS);
        return;
      }
      show(wanted, cached);
      write({ loading: 'reload' });
      await afterInteractions();
    },

    /** Old rows are better than none, as long as the list says how old they are. */
    async showOfAnyAge(wanted: ListTarget, mine: GatePass): Promise<void> {
      const cached = await cachedListOnDevice(wanted, Number.POSITIVE_INFINITY);
      if (cached && mine.current) show(wanted, cached);
    },
  };
}
