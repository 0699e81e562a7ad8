import type { GatePass } from '@/core/actions/latestGate';
import type { ListAnswer, ListRequest } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

import { cacheList } from './cachedLists';
import type { IdleTimeout } from './idleTimeout';
import { isSameFilters, type ListTarget, preparedRows } from './listTarget';
import type { LoadedRows } from './loadedRows';
import { cutListMessage } from './loadMessages';
import { ownRowId } from './rowId';

const PROGRESS_PAUSE_MS = 1_500;

/** Puts the server's answers on screen and into the cache. */
export function createAnsweredRows({ list, state, write, writeAnswer, prepareForSearch }: LoadedRows) {
  /** Keeps the old rows below the new ones until the whole list has arrived. */
  function withRowsOnScreen({ filters }: ListTarget, fresh: readonly Row[]): readonly Row[] {
    const { rows, answered } = state();
    if (rows.length === 0 || !isSameFilters(answered, filters)) return fresh;
    const arrived = new Set(fresh.map(list.rowId));
    // Old rows without an id are dropped, because we can't tell whether they are among the new ones.
    const kinds = list.kinds();
    return [...fresh, ...rows.filter((row) => ownRowId(kinds, row) !== '' && !arrived.has(list.rowId(row)))];
  }

  async function complete(wanted: ListTarget, mine: GatePass, isWhole: boolean): Promise<void> {
    const { token, source } = wanted;
    if (!token || !source.complete) return;
    const fill = await source.complete(state().rows, token).catch(() => null);
    if (!fill || !mine.current) return;
    const rows = fill(state().rows);
    write({ rows });
    void cacheList(wanted, rows, isWhole);
  }

  return {
    show(wanted: ListTarget, { rows, extent, paging = null }: ListAnswer, mine: GatePass): void {
      const fresh = preparedRows(wanted, rows);
      const shown = extent === 'cut' ? withRowsOnScreen(wanted, fresh) : fresh;
      writeAnswer({
        rows: shown,
        loading: null,
        loadError: extent === 'cut' ? cutListMessage(list.opening().props.title) : null,
        savedAt: extent === 'cut' ? state().savedAt : null,
        loadedCount: rows.length,
        hasMore: extent === 'page',
        moreError: null,
        pageStarts: [],
        paging,
        answered: wanted.filters,
      });
      void cacheList(wanted, shown, extent === 'whole');
      void complete(wanted, mine, extent === 'whole');
      prepareForSearch();
    },

    /** Shows the rows that have arrived so far, but not more often than every `PROGRESS_PAUSE_MS`. */
    progressHandler(wanted: ListTarget, mine: GatePass, idleTimeout: IdleTimeout | null): ListRequest['onProgress'] {
      let shownAt = 0;
      return (rows) => {
        if (!mine.current) throw new Error('Loading stopped, because the list was closed or changed.');
        if (rows.length === 0) return;
        idleTimeout?.renew();
        write({ loadedCount: rows.length, loading: 'rest' });
        if (Date.now() - shownAt < PROGRESS_PAUSE_MS) return;
        shownAt = Date.now();
        const isFirstSight = state().rows.length === 0;
        write({ rows: withRowsOnScreen(wanted, preparedRows(wanted, rows)), loadError: null });
        // Cache the first rows now: on a slow connection, many users leave before the rest arrives.
        if (isFirstSight) void cacheList(wanted, state().rows, false);
      };
    },
  };
}
