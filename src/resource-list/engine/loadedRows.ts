import { runInSlices } from '@/core/actions/runInSlices';
import { afterInteractions } from '@/platform/appState';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { type LoadState, loadSlice, NOTHING_LOADED } from './loadSlice';
import { growthBy, pagingAfter, type RecordChange, withChange } from './recordChanges';
import { prepareSearch } from './searchStage';

export type LoadedRows = ReturnType<typeof createLoadedRows>;

/** What a list has loaded, for the parts of its loader, and what was changed in it meanwhile. */
export function createLoadedRows(list: OpenList) {
  let hasAnswer = false;
  /** Made since the server was asked for the rows that it has not sent yet. */
  let changes: readonly RecordChange[] = [];
  const state = () => list.read(loadSlice);
  const write = (change: Partial<LoadState>) => list.write(loadSlice, change);
  const clear = (change: Partial<LoadState> = {}) => write({ ...NOTHING_LOADED, answers: state().answers, ...change });

  return {
    list,
    state,
    write,
    /** Nothing stays on screen. */
    clear,
    /** The server has answered for this list: from then on, older rows are no way back. */
    hasAnswer: () => hasAnswer,

    /** Another list: nothing of the one before comes back to it. */
    begin(): void {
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
      const growth = growthBy(rows, made, list.rowId);
      changes = [...changes, made];
      write({
        rows: withChange(rows, made, list.rowId),
        // The next page begins after the rows that the server still has of those it gave.
        loadedCount: Math.max(0, loadedCount + Math.min(0, growth)),
        paging: pagingAfter(paging, growth),
      });
    },
    withChanges: (rows: readonly Row[]) => changes.reduce((made, change) => withChange(made, change, list.rowId), rows),
    /** Gives what is changed from here on: an answer that is asked for now may lack it. */
    hearChanges(): () => readonly RecordChange[] {
      const before = changes.length;
      return () => changes.slice(before);
    },

    readyForSearch(): void {
      void afterInteractions().then(() => runInSlices(prepareSearch(list.rows('sorted'))));
    },
  };
}
