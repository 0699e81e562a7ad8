import type { ListAnswer, ListFilters } from '@/resource-list/contract/listSource';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { isSameFilters, isSameList, listTarget, preparedRows } from './listTarget';
import { type LoadState, loadSlice } from './loadSlice';
import { createVisibleRows } from './visibleRows';

export interface MatchingRows {
  readonly rows: readonly Row[];
  /** How many rows the server gave, before the list's own filters. */
  readonly read: number;
  /** How many there are; the server's own count while it has more than it gives. */
  readonly matched: number;
  /** The server has more of them than it gives at once. */
  readonly truncated: boolean;
}

/**
 * Every row that the list is narrowed to, also those that it hasn't loaded: what leaves it as a file and what is
 * selected in it. Holds for the search and filters at its end. `only` narrows further what is asked for.
 */
export async function matchingRows(list: OpenList, only: ListFilters = {}): Promise<MatchingRows> {
  for (;;) {
    const target = listTarget(list);
    const fetchAll = target?.source.fetchAll;
    if (!target?.token || target.isBlocked || !fetchAll) {
      const rows = list.rows('visible');
      return { rows, read: rows.length, matched: rows.length, truncated: false };
    }
    const { token, source, requestPath: path } = target;
    const filters = { ...target.filters, ...only };
    const answer = await fetchAll({ token, path, filters });
    const now = listTarget(list);
    if (!now || !isSameList(target, now)) throw new Error('Another list has taken the place of this one.');
    if (!isSameFilters(target.filters, now.filters)) continue;
    const rows = narrowed(list, { ...answer, rows: preparedRows({ source, filters }, answer.rows) }, filters);
    const truncated = answer.extent !== 'whole';
    return {
      rows,
      read: answer.rows.length,
      matched: truncated ? Math.max(answer.paging?.matched ?? 0, answer.rows.length) : rows.length,
      truncated,
    };
  }
}

/** What the list would show, had the server answered like this. */
function narrowed(list: OpenList, { rows, paging = null }: ListAnswer, answered: ListFilters): readonly Row[] {
  const load: LoadState = { ...list.read(loadSlice), rows, paging, answered, pageStarts: [] };
  const answeredList: OpenList = {
    ...list,
    // The id belongs to this slice alone, so this is its state.
    read: <S extends object>(slice: ListSlice<S>) =>
      slice.id === loadSlice.id ? (load as object as S) : list.read(slice),
    rows: (stage) => shown(stage),
  };
  const shown = createVisibleRows(answeredList);
  return shown('visible');
}
