import type { GatePass } from '@/core/actions/latestGate';
import type { ListAnswer } from '@/resource-list/contract/listSource';

import { keepList } from './listSnapshots';
import { ask, type ListCall, type ListTarget, preparedRows } from './listTarget';
import type { LoadedRows } from './loadedRows';
import { failureMessage } from './loadMessages';
import { type RecordChange, withChange } from './recordChanges';

/** Of a list that has grown old on screen, so many pages are read again at once. */
const MOST_PAGES = 5;

/** Asks for a list and also for the next pages that the user had on screen, who would lose the place without them. */
export async function askAsFar({ list, state }: LoadedRows, wanted: ListTarget, call: ListCall): Promise<ListAnswer> {
  const { loadedCount } = state();
  let answer = await ask(wanted, call);
  for (let page = 1; page < MOST_PAGES && answer.extent === 'page' && answer.rows.length < loadedCount; page += 1) {
    const { rows, paging } = answer;
    const next = await ask(wanted, { ...call, offset: rows.length, onProgress: () => {} });
    const ids = new Set(rows.map(list.rowId));
    const added = next.rows.filter((row) => !ids.has(list.rowId(row)));
    answer = { ...next, rows: [...rows, ...added], paging: next.paging ?? paging };
  }
  return answer;
}

/** Puts the next page below the rows on screen. `mine` is the pass of the load that these came with. */
export async function loadNextPage(loaded: LoadedRows, wanted: ListTarget, mine: GatePass): Promise<void> {
  const { list, state, write, hearChanges } = loaded;
  const { token } = wanted;
  const { hasMore, loading, loadedCount, answers } = state();
  if (!token || !hasMore || loading) return;
  // A reload that had seemed lost may still bring another first page.
  const isWanted = () => mine.current && state().answers === answers;
  write({ loading: 'more', moreError: null });
  const changesSince = hearChanges();
  try {
    const answer = await ask(wanted, { token, forced: true, offset: loadedCount, onProgress: () => {} });
    if (!isWanted()) return;
    if (state().loadedCount !== loadedCount) {
      // A record was deleted meanwhile: the rows behind it have moved up, and one would be missed.
      write({ loading: null });
      return await loadNextPage(loaded, wanted, mine);
    }
    addPage(loaded, wanted, answer, changesSince());
  } catch (error) {
    if (isWanted()) write({ moreError: failureMessage(error, list.opening().props.title) });
  } finally {
    if (isWanted()) write({ loading: null });
  }
}

function addPage(
  { list, state, write }: LoadedRows,
  wanted: ListTarget,
  { rows, extent, paging }: ListAnswer,
  missed: readonly RecordChange[],
): void {
  const { rows: held, paging: known, pageStarts, loadedCount } = state();
  const ids = new Set(held.map(list.rowId));
  const current = missed.reduce((all, change) => withChange(all, change, list.rowId, false), rows);
  const added = preparedRows(wanted, current).filter((row) => !ids.has(list.rowId(row)));
  const [first] = added;
  write({
    rows: [...held, ...added],
    pageStarts: first ? [...pageStarts, list.rowId(first)] : pageStarts,
    loadedCount: loadedCount + rows.length,
    hasMore: extent === 'page',
    paging: paging ?? known,
  });
  void keepList(wanted, state().rows, extent === 'whole');
}
