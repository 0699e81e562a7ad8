import type { RequestPass } from '@/core/actions/latestRequestGuard';
import type { ListResponse } from '@/resource-list/contract/listSource';

import { saveCachedList } from './cachedLists';
import { fetchListResponse, type ListRequestOptions, type ListTarget, prepareLoadedRows } from './listTarget';
import type { LoadedRowsStore } from './loadedRowsStore';
import { listLoadFailureMessage } from './loadMessages';
import { applyRecordChange, type RecordChange } from './recordChanges';

/** A reload fetches at most this many pages. */
const MOST_PAGES = 5;

/** Reloads all pages that the user had on screen, so that they don't lose their place. */
export async function reloadPages(
  { list, state }: LoadedRowsStore,
  wanted: ListTarget,
  call: ListRequestOptions,
): Promise<ListResponse> {
  const { loadedCount } = state();
  let answer = await fetchListResponse(wanted, call);
  for (let page = 1; page < MOST_PAGES && answer.extent === 'page' && answer.rows.length < loadedCount; page += 1) {
    const { rows, paging } = answer;
    const next = await fetchListResponse(wanted, { ...call, offset: rows.length, onProgress: () => {} });
    const ids = new Set(rows.map(list.rowId));
    const added = next.rows.filter((row) => !ids.has(list.rowId(row)));
    answer = { ...next, rows: [...rows, ...added], paging: next.paging ?? paging };
  }
  return answer;
}

/** Adds the next page below the rows on screen. `mine` is the pass of the load that brought those rows. */
export async function loadNextPage(loaded: LoadedRowsStore, wanted: ListTarget, mine: RequestPass): Promise<void> {
  const { list, state, write, trackChanges } = loaded;
  const { token } = wanted;
  const { hasMore, loading, loadedCount, answerCount } = state();
  if (!token || !hasMore || loading) return;
  // A slow reload may still answer, and replace the first page.
  const isWanted = () => mine.current && state().answerCount === answerCount;
  write({ loading: 'more', nextPageError: null });
  const changesSince = trackChanges();
  try {
    const answer = await fetchListResponse(wanted, {
      token,
      needsFreshData: true,
      offset: loadedCount,
      onProgress: () => {},
    });
    if (!isWanted()) return;
    if (state().loadedCount !== loadedCount) {
      // A record was deleted meanwhile. The rows after it have moved up, so this page would miss one: load it again.
      write({ loading: null });
      return await loadNextPage(loaded, wanted, mine);
    }
    addPage(loaded, wanted, answer, changesSince());
  } catch (error) {
    if (isWanted()) write({ nextPageError: listLoadFailureMessage(error, list.getSetup().props.title) });
  } finally {
    if (isWanted()) write({ loading: null });
  }
}

function addPage(
  { list, state, write }: LoadedRowsStore,
  wanted: ListTarget,
  { rows, extent, paging }: ListResponse,
  missed: readonly RecordChange[],
): void {
  const { rows: held, paging: known, pageStarts, loadedCount } = state();
  const ids = new Set(held.map(list.rowId));
  const current = missed.reduce((all, change) => applyRecordChange(all, change, list.rowId, false), rows);
  const added = prepareLoadedRows(wanted, current).filter((row) => !ids.has(list.rowId(row)));
  const [first] = added;
  write({
    rows: [...held, ...added],
    pageStarts: first ? [...pageStarts, list.rowId(first)] : pageStarts,
    loadedCount: loadedCount + rows.length,
    hasMore: extent === 'page',
    paging: paging ?? known,
  });
  void saveCachedList(wanted, state().rows, extent === 'whole');
}
