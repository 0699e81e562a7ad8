import { formatWhole } from '@/core/money/moneyText';
import type { ListFilters, ListPaging } from '@/resource-list/contract/listSource';
import type { ListSlice } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/**
 * `first`: nothing to show yet. `reload`: the rows on screen are being reloaded. `rest`: the first rows are here, more
 * are arriving. `more`: the next page is loading.
 */
export type ListLoadingPhase = 'first' | 'reload' | 'rest' | 'more';

/** What has been loaded of the list. Only the loader writes it. */
export interface ListLoadState {
  readonly rows: readonly Row[];
  readonly loading: ListLoadingPhase | null;
  /** Message about a failed or incomplete load. It is shown with "Retry" below the rows, or in their place. */
  readonly loadError: string | null;
  /** When the rows on screen were cached; null for rows from the server. */
  readonly savedAt: number | null;
  /** How many rows the server has sent so far, including rows that this device hides. */
  readonly loadedCount: number;
  /** The rest of the rows couldn't be loaded, so sums would be too low. */
  readonly isIncomplete: boolean;
  /** The server has further pages. */
  readonly hasMore: boolean;
  /** Why the next page failed to load. Shown next to the button that loads it. */
  readonly nextPageError: string | null;
  readonly paging: ListPaging | null;
  /** Ids of the first row of each further page. Pages are sorted separately, so that new ones appear at the end. */
  readonly pageStarts: readonly string[];
  /** The filters that the server has applied to the rows on screen. */
  readonly appliedFilters: ListFilters;
  /** Number of server answers so far. When it changes, reload any figures that you add to the rows. */
  readonly answerCount: number;
}

export const EMPTY_LIST_LOAD_STATE: ListLoadState = {
  rows: [],
  loading: null,
  loadError: null,
  savedAt: null,
  loadedCount: 0,
  isIncomplete: false,
  hasMore: false,
  nextPageError: null,
  paging: null,
  pageStarts: [],
  appliedFilters: {},
  answerCount: 0,
};

/** True while we don't know whether the list has any rows, because none have been loaded. */
export function isRowCountUnknown({ rows, loading, loadError }: ListLoadState): boolean {
  return rows.length === 0 && (loading === 'first' || loadError !== null);
}

/** A row count for the screen: "500+" if there are more rows, and undefined while the count is unknown. */
export function formatRowCount(load: ListLoadState, count: number): string | undefined {
  if (isRowCountUnknown(load)) return undefined;
  return load.loading === 'rest' || load.isIncomplete ? `${formatWhole(count)}+` : formatWhole(count);
}

export const loadStateSlice: ListSlice<ListLoadState> = {
  id: 'load',
  createInitialState: ({ props }) => ({ ...EMPTY_LIST_LOAD_STATE, loading: props.deferListLoad ? null : 'first' }),
};
