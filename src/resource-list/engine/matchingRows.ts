import type { ListFilters, ListResponse } from '@/resource-list/contract/listSource';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { buildListTarget, isSameFilters, isSameList, prepareLoadedRows } from './listTarget';
import { type ListLoadState, loadStateSlice } from './loadStateSlice';
import { createVisibleRowsReader } from './visibleRows';

export interface MatchingRows {
  readonly rows: readonly Row[];
  /** Number of rows that the server sent, before the list's own filters. */
  readonly receivedCount: number;
  /** Number of matching rows. If the server didn't send them all, this is its own count. */
  readonly matched: number;
  /** The server has more matching rows than it sends. */
  readonly truncated: boolean;
}

/**
 * All rows that match the list's search and filters, including rows that aren't loaded yet. Exports and selections need
 * it. If the filters change meanwhile, it starts again. `extraFilters` adds further filters.
 */
export async function loadAllMatchingRows(list: OpenList, extraFilters: ListFilters = {}): Promise<MatchingRows> {
  for (;;) {
    const target = buildListTarget(list);
    const fetchAll = target?.source.fetchAll;
    if (!target?.token || target.isBlocked || !fetchAll) {
      const rows = list.rows('visible');
      return { rows, receivedCount: rows.length, matched: rows.length, truncated: false };
    }
    const { token, source, requestPath: path } = target;
    const filters = { ...target.filters, ...extraFilters };
    const answer = await fetchAll({ token, path, filters });
    const now = buildListTarget(list);
    if (!now || !isSameList(target, now))
      throw new Error('You opened another list before this was finished. Go back and try again.');
    if (!isSameFilters(target.filters, now.filters)) continue;
    const rows = narrowed(list, { ...answer, rows: prepareLoadedRows({ source, filters }, answer.rows) }, filters);
    const truncated = answer.extent !== 'whole';
    return {
      rows,
      receivedCount: answer.rows.length,
      matched: truncated ? Math.max(answer.paging?.matched ?? 0, answer.rows.length) : rows.length,
      truncated,
    };
  }
}

/** The rows that the list would show after this answer. */
function narrowed(list: OpenList, { rows, paging = null }: ListResponse, answered: ListFilters): readonly Row[] {
  const load: ListLoadState = { ...list.read(loadStateSlice), rows, paging, appliedFilters: answered, pageStarts: [] };
  const answeredList: OpenList = {
    ...list,
    // Slice ids are unique, so this is the load state.
    read: <S extends object>(slice: ListSlice<S>) =>
      slice.id === loadStateSlice.id ? (load as object as S) : list.read(slice),
    rows: (stage) => shown(stage),
  };
  const shown = createVisibleRowsReader(answeredList);
  return shown('visible');
}
