import { runInSlices } from '@/core/actions/runInSlices';
import { afterInteractions } from '@/platform/appState';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { type LoadState, loadSlice, NOTHING_LOADED } from './loadSlice';
import { adjustPaging, applyChange, listGrowth, type RecordChange } from './recordChanges';
import { prepareSearch } from './searchStage';

export type LoadedRows = ReturnType<typeof createLoadedRows>;

/** The load state of a list, and the record changes made since the last answer. The parts of the loader share it. */
export function createLoadedRows(list: OpenList) {
  let hasAnswer = false;
  /** Changes since the last server answer. Cached rows that appear later need them too. */
  let changes: readonly RecordChange[] = [];
  const state = () => list.read(loadSlice);
  const write = (change: Partial<LoadState>) => list.write(loadSlice, change);
  const clear = (change: Partial<LoadState> = {}) => write({ ...NOTHING_LOADED, answers: state().answers, ...change });

  return {
    list,
    state,
    write,
    /** Removes all rows from the screen. */
    clear,
    /** True once the server has answered. From then on, older cached rows must not come back. */
    hasAnswer: () => hasAnswer,

    /** For another list: drops everything of the previous one. */
    reset(): void {
      hasAnswer = false;
      changes = [];
      clear({ loading: list.opening().props.deferListLoad ? null : 'first' });
    },
    writeAnswer(change: Partial<LoadState>): void {
      hasAnswer = true;
      changes = [];
      write({ ...change, answers: state().answers + 1 });
    },

    change(made: RecordChange): void {
      const { rows, loadedCount, paging } = state();
      const growth = listGrowth(rows, made, list.rowId);
      changes = [...changes, made];
      write({
        rows: applyChange(rows, made, list.rowId),
        // This is also the offset of the next page, so deleted rows must not count.
        loadedCount: Math.max(0, loadedCount + Math.min(0, growth)),
        paging: adjustPaging(paging, growth),
      });
    },
    applyChanges: (rows: readonly Row[]) =>
      changes.reduce((made, change) => applyChange(made, change, list.rowId), rows),
    /** Returns a function that gives all changes made from now on. An answer requested now may lack them. */
    trackChanges(): () => readonly RecordChange[] {
      const before = changes.length;
      return () => changes.slice(before);
    },

    prepareForSearch(): void {
      void afterInteractions().then(() => runInSlices(prepareSearch(list.rows('sorted'))));
    },
  };
}
