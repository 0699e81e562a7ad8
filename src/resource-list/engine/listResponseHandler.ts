import type { RequestPass } from '@/core/actions/latestRequestGuard';
import type { ListRequest, ListResponse } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

import { saveCachedList } from './cachedLists';
import type { IdleTimeout } from './idleTimeout';
import { isSameFilters, type ListTarget, prepareLoadedRows } from './listTarget';
import type { LoadedRowsStore } from './loadedRowsStore';
import { INCOMPLETE_LIST_MESSAGE } from './loadMessages';
import { readOwnRowId } from './rowId';

const PROGRESS_PAUSE_MS = 1_500;

/** Puts the server's answers on screen and into the cache. */
export function createListResponseHandler({ list, state, write, writeAnswer, prepareForSearch }: LoadedRowsStore) {
  /** Keeps the old rows below the new ones until the whole list has arrived. */
  function withRowsOnScreen({ filters }: ListTarget, fresh: readonly Row[]): readonly Row[] {
    const { rows, appliedFilters } = state();
    if (rows.length === 0 || !isSameFilters(appliedFilters, filters)) return fresh;
    const arrived = new Set(fresh.map(list.rowId));
    // Old rows without an id are dropped, because we can't tell whether they are among the new ones.
    const kinds = list.kinds();
    return [...fresh, ...rows.filter((row) => readOwnRowId(kinds, row) !== '' && !arrived.has(list.rowId(row)))];
  }

  async function complete(wanted: ListTarget, mine: RequestPass, isWhole: boolean): Promise<void> {
    const { token, source } = wanted;
    if (!token || !source.complete) return;
    const fill = await source.complete(state().rows, token).catch(() => null);
    if (!fill || !mine.current) return;
    const rows = fill(state().rows);
    write({ rows });
    void saveCachedList(wanted, rows, isWhole);
  }

  return {
    show(wanted: ListTarget, { rows, extent, paging = null }: ListResponse, mine: RequestPass): void {
      const fresh = prepareLoadedRows(wanted, rows);
      const shown = extent === 'cut' ? withRowsOnScreen(wanted, fresh) : fresh;
      writeAnswer({
        rows: shown,
        loading: null,
        loadError: extent === 'cut' ? INCOMPLETE_LIST_MESSAGE : null,
        savedAt: extent === 'cut' ? state().savedAt : null,
        loadedCount: rows.length,
        isIncomplete: extent === 'cut',
        hasMore: extent === 'page',
        nextPageError: null,
        pageStarts: [],
        paging,
        appliedFilters: wanted.filters,
      });
      void saveCachedList(wanted, shown, extent === 'whole');
      void complete(wanted, mine, extent === 'whole');
      prepareForSearch();
    },

    /** Shows the rows that have arrived so far, but not more often than every `PROGRESS_PAUSE_MS`. */
    progressHandler(wanted: ListTarget, mine: RequestPass, idleTimeout: IdleTimeout | null): ListRequest['onProgress'] {
      let shownAt = 0;
      return (rows) => {
        if (!mine.current) throw new Error('Loading stopped, because the list was closed or changed.');
        if (rows.length === 0) return;
        idleTimeout?.renew();
        write({ loadedCount: rows.length, loading: 'rest' });
        if (Date.now() - shownAt < PROGRESS_PAUSE_MS) return;
        shownAt = Date.now();
        const isFirstSight = state().rows.length === 0;
        write({ rows: withRowsOnScreen(wanted, prepareLoadedRows(wanted, rows)), loadError: null });
        // Cache the first rows now: on a slow connection, many users leave before the rest arrives.
        if (isFirstSight) void saveCachedList(wanted, state().rows, false);
      };
    },
  };
}
