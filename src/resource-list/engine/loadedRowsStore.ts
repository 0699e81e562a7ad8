import { runInSlices } from '@/core/actions/runInSlices';
import { waitUntilIdle } from '@/platform/appState';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { EMPTY_LIST_LOAD_STATE, type ListLoadState, loadStateSlice } from './loadStateSlice';
import { adjustPaging, applyRecordChange, countAddedRecords, type RecordChange } from './recordChanges';
import { prepareSearchTexts } from './searchStage';

export type LoadedRowsStore = ReturnType<typeof createLoadedRowsStore>;

/** The load state of a list, and the record changes made since the last answer. The parts of the loader share it. */
export function createLoadedRowsStore(list: OpenList) {
  let hasAnswer = false;
  /** Changes since the last server answer. Cached rows that appear later need them too. */
  let changes: readonly RecordChange[] = [];
  const state = () => list.read(loadStateSlice);
  const write = (change: Partial<ListLoadState>) => list.write(loadStateSlice, change);
  const clear = (change: Partial<ListLoadState> = {}) =>
    write({ ...EMPTY_LIST_LOAD_STATE, answerCount: state().answerCount, ...change });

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
      clear({ loading: list.getSetup().props.deferListLoad ? null : 'first' });
    },
    writeAnswer(change: Partial<ListLoadState>): void {
      hasAnswer = true;
      changes = [];
      write({ ...change, answerCount: state().answerCount + 1 });
    },

    change(made: RecordChange): void {
      const { rows, loadedCount, paging } = state();
      const growth = countAddedRecords(rows, made, list.rowId);
      changes = [...changes, made];
      write({
        rows: applyRecordChange(rows, made, list.rowId),
        // This is also the offset of the next page, so deleted rows must not count.
        loadedCount: Math.max(0, loadedCount + Math.min(0, growth)),
        paging: adjustPaging(paging, growth),
      });
    },
    applyChanges: (rows: readonly Row[]) =>
      changes.reduce((made, change) => applyRecordChange(made, change, list.rowId), rows),
    /** Returns a function that gives all changes made from now on. An answer requested now may lack them. */
    trackChanges(): () => readonly RecordChange[] {
      const before = changes.length;
      return () => changes.slice(before);
    },

    prepareForSearch(): void {
      void waitUntilIdle().then(() => runInSlices(prepareSearchTexts(list.rows('sorted'))));
    },
  };
}
