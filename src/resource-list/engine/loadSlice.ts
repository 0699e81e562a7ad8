import { formatWhole } from '@/core/money/moneyText';
import type { ListFilters, ListPaging } from '@/resource-list/contract/listSource';
import type { ListSlice } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/**
 * `first`: nothing can be shown yet. `reload`: the rows on screen are asked for again. `rest`: the first rows
 * are here and more of them arriving. `more`: the next page was asked for.
 */
export type ListLoading = 'first' | 'reload' | 'rest' | 'more';

/** What the list knows of its rows. Only the loader writes it. */
export interface LoadState {
  readonly rows: readonly Row[];
  readonly loading: ListLoading | null;
  /** What went wrong or is not as it should be, as a sentence; stands above the list with "Retry". */
  readonly loadError: string | null;
  /** When the rows on screen were saved on this device; null for rows from the server. */
  readonly savedAt: number | null;
  /** How many rows the server has given so far, those left out on the device among them. */
  readonly loadedCount: number;
  /** The server has more rows than it has given, and gives them when asked. */
  readonly hasMore: boolean;
  /** Why the next page didn't come; for beside the button that asks for it. */
  readonly moreError: string | null;
  readonly paging: ListPaging | null;
  /** The row ids with which the further pages begin: each page is sorted by itself, so that the next one follows. */
  readonly pageStarts: readonly string[];
  /** The filters that the server has applied to the rows on screen. */
  readonly answered: ListFilters;
  /** Counts the server's answers: whoever adds figures to the rows loads them anew with each. */
  readonly answers: number;
}

export const NOTHING_LOADED: LoadState = {
  rows: [],
  loading: null,
  loadError: null,
  savedAt: null,
  loadedCount: 0,
  hasMore: false,
  moreError: null,
  paging: null,
  pageStarts: [],
  answered: {},
  answers: 0,
};

/** Nothing of the list is here yet, or could be loaded: how many rows it has, if any, nobody knows. */
export function isUnknown({ rows, loading, loadError }: LoadState): boolean {
  return rows.length === 0 && (loading === 'first' || loadError !== null);
}

/** A number that was counted from the rows, while more of them are arriving: "500+". None while nobody knows. */
export function countInWords(load: LoadState, count: number): string | undefined {
  if (isUnknown(load)) return undefined;
  return load.loading === 'rest' ? `${formatWhole(count)}+` : formatWhole(count);
}

export const loadSlice: ListSlice<LoadState> = {
  id: 'load',
  first: ({ props }) => ({ ...NOTHING_LOADED, loading: props.deferListLoad ? null : 'first' }),
};
