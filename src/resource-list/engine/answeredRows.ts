import type { GatePass } from '@/core/actions/latestGate';
import type { ListAnswer, ListRequest } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

import { keepList } from './listSnapshots';
import { isSameFilters, type ListTarget, preparedRows } from './listTarget';
import type { LoadedRows } from './loadedRows';
import { cutListMessage } from './loadMessages';
import type { Patience } from './patience';
import { ownRowId } from './rowId';

const PROGRESS_PAUSE_MS = 1_500;

/** Shows what the server gives of a list, and keeps it on the device. */
export function createAnsweredRows({ list, state, write, writeAnswer, readyForSearch }: LoadedRows) {
  /** While the rest of the list is arriving, its old rows stay on screen below the new ones. */
  function withRowsOnScreen({ filters }: ListTarget, fresh: readonly Row[]): readonly Row[] {
    const { rows, answered } = state();
    if (rows.length === 0 || !isSameFilters(answered, filters)) return fresh;
    const arrived = new Set(fresh.map(list.rowId));
    // Of a row without an id nobody can say whether it has come again.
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
    void keepList(wanted, rows, isWhole);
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
      void keepList(wanted, shown, extent === 'whole');
      void complete(wanted, mine, extent === 'whole');
      readyForSearch();
    },

    /** Shows from time to time what has arrived so far. */
    progressOf(wanted: ListTarget, mine: GatePass, patience: Patience | null): ListRequest['onProgress'] {
      let shownAt = 0;
      return (rows) => {
        if (!mine.current) throw new Error('Nobody waits for this list any more.');
        if (rows.length === 0) return;
        patience?.renew();
        write({ loadedCount: rows.length, loading: 'rest' });
        if (Date.now() - shownAt < PROGRESS_PAUSE_MS) return;
        shownAt = Date.now();
        const isFirstSight = state().rows.length === 0;
        write({ rows: withRowsOnScreen(wanted, preparedRows(wanted, rows)), loadError: null });
        // On a slow line, many leave before the rest is here.
        if (isFirstSight) void keepList(wanted, state().rows, false);
      };
    },
  };
}
