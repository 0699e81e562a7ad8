import type { GatePass } from '@/core/actions/latestGate';
import type { ModuleListCacheEntry } from '@/core/caches/listCaches';
import { sameEntries } from '@/core/json/sameEntries';
import { afterInteractions } from '@/platform/appState';

import { firstRowsOnDevice, savedListInMemory, savedListOnDevice } from './listSnapshots';
import { type ListTarget, preparedRows } from './listTarget';
import type { LoadedRows } from './loadedRows';

const NO_FIRST_ROWS = { rows: [], savedAt: null, loading: 'first' } as const;

export type SavedRows = ReturnType<typeof createSavedRows>;

/** Shows what the device has kept of a list. */
export function createSavedRows({ list, state, write, withChanges, readyForSearch }: LoadedRows) {
  function show(wanted: ListTarget, { items, savedAt }: ModuleListCacheEntry): void {
    // Somebody may have changed one of the first rows before the others were there.
    write({ rows: withChanges(preparedRows(wanted, items)), savedAt, answered: {}, loadError: null });
    readyForSearch();
  }

  /** Nobody waits for thousands of kept rows to see the first ones. */
  async function showFirst(wanted: ListTarget, mine: GatePass): Promise<void> {
    const first = await firstRowsOnDevice(wanted);
    if (!first || !mine.current) return;
    write({ rows: preparedRows(wanted, first.items), savedAt: first.savedAt, loading: 'rest' });
    // In a list that sorts or filters them, others would come between.
    if (sameEntries(list.rows('visible'), state().rows)) await afterInteractions();
    else write(NO_FIRST_ROWS);
  }

  return {
    async showUntilAnswered(wanted: ListTarget, mine: GatePass): Promise<void> {
      const inMemory = savedListInMemory(wanted);
      if (!inMemory) await showFirst(wanted, mine);
      const saved = inMemory ?? (await savedListOnDevice(wanted));
      if (!mine.current) return;
      if (!saved) {
        // Another tab may have removed the list since: its first rows would pass for all of them.
        if (state().loading === 'rest') write(NO_FIRST_ROWS);
        return;
      }
      show(wanted, saved);
      write({ loading: 'reload' });
      await afterInteractions();
    },

    /** Better old rows than none, as long as they say how old they are. */
    async showOfAnyAge(wanted: ListTarget, mine: GatePass): Promise<void> {
      const saved = await savedListOnDevice(wanted, Number.POSITIVE_INFINITY);
      if (saved && mine.current) show(wanted, saved);
    },
  };
}
