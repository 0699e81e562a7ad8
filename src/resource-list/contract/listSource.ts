import type { OpenList } from './openList';
import type { Row } from './row';

/**
 * Search and filters that the server applies, as text. An empty text has no effect. The server's hits for `search` are
 * shown without searching them again on the device.
 */
export type ListFilters = Readonly<Record<string, string>>;

export interface ListPaging {
  /** How many rows on the server match. */
  readonly matched: number;
  /** Sums over all matching rows, under the server's field names. */
  readonly totals: Readonly<Record<string, number>>;
}

export interface ListResponse {
  readonly rows: readonly Row[];
  /**
   * `whole`: all matching rows. `page`: the server has more rows to load. `cut`: rows are missing, because the connection
   * broke or the list is too long.
   */
  readonly extent: 'whole' | 'page' | 'cut';
  readonly paging?: ListPaging | null;
}

export interface ListRequest {
  readonly token: string;
  readonly path: string;
  readonly filters: ListFilters;
  /** False only for the first load of a list. Every later load needs fresh data, not a cached answer. */
  readonly needsFreshData: boolean;
  /** How many rows came before this page; 0 for the first page. */
  readonly offset: number;
  /** Call this with all rows so far. It throws when the list no longer needs them, to stop the loading. */
  onProgress(rows: readonly Row[]): void;
}

/**
 * How a kind loads its rows. The engine decides which answers still count, what is cached, and what the user reads
 * about it.
 */
export interface ListSource {
  /** False while the request still lacks something, such as a saved choice. */
  ready?(list: OpenList): boolean;
  /** A path to load instead of the screen's endpoint. */
  path?(list: OpenList): string | undefined;
  /** Adds the kind's own query parameters to the path. */
  requestPath?(path: string): string;
  readonly timeoutMs?: number;
  /**
   * A change reloads the list `filterDelayMs` after the last one. Until the answer arrives, the kind's row stages
   * filter the rows on screen. `answered` in the load state has the filters that the server has applied.
   */
  filters?(list: OpenList): ListFilters;
  readonly filterDelayMs?: number;
  /** Replaces the plain GET. If it returns pages, it is called for the next pages too. */
  fetch?(request: ListRequest): Promise<ListResponse>;
  /**
   * For lists that load page by page: loads every matching row, up to the server's limit. Exports and selections use
   * it.
   */
  fetchAll?(request: Pick<ListRequest, 'token' | 'path' | 'filters'>): Promise<ListResponse>;
  /** Prepares loaded and cached rows for the list. It may get prepared rows again, and must leave those unchanged. */
  prepare?(rows: readonly Row[], filters: ListFilters): readonly Row[];
  /** Loads what some rows still lack once they are on screen. Returns a function that adds it to the rows. */
  complete?(rows: readonly Row[], token: string): Promise<((rows: readonly Row[]) => readonly Row[]) | null>;
}
