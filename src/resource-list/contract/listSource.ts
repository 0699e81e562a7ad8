import type { OpenList } from './openList';
import type { Row } from './row';

/**
 * What the server searches and filters by, each as text; an empty one filters nothing. `search` is the typed
 * search: its hits are shown as the server found them.
 */
export type ListFilters = Readonly<Record<string, string>>;

export interface ListPaging {
  /** How many rows the server says match. */
  readonly matched: number;
  /** Their sums, by the server's names. */
  readonly totals: Readonly<Record<string, number>>;
}

export interface ListAnswer {
  readonly rows: readonly Row[];
  /**
   * `whole`: these are all rows that match. `page`: the server has more, and gives them when asked.
   * `cut`: the call broke off before the end.
   */
  readonly extent: 'whole' | 'page' | 'cut';
  readonly paging?: ListPaging | null;
}

export interface ListRequest {
  readonly token: string;
  readonly path: string;
  readonly filters: ListFilters;
  /** The user asked for it, so nothing that the app still remembers will do. */
  readonly forced: boolean;
  /** How many rows the server has already given; 0 but for a next page. */
  readonly offset: number;
  /** All rows so far, while more of the same call are on their way. Throws once nobody waits for them: no more is asked. */
  onProgress(rows: readonly Row[]): void;
}

/**
 * How a kind asks for its rows. It only asks: the engine alone decides whose answer is still wanted, what the
 * device keeps, and what the user reads about it.
 */
export interface ListSource {
  /** False while the request lacks something, such as a stored choice. */
  ready?(list: OpenList): boolean;
  /** Another list in place of the endpoint's own. */
  path?(list: OpenList): string | undefined;
  /** The path as it is sent, with what the kind adds to its query. */
  requestPath?(path: string): string;
  readonly timeoutMs?: number;
  /**
   * Changing them asks again, `settleMs` after the last change. Until the answer is there, the kind's row
   * stages filter what is on screen: `answered` in the load state tells which filters it obeys.
   */
  filters?(list: OpenList): ListFilters;
  readonly settleMs?: number;
  /** In place of a plain GET. Where it gives pages, it is asked for the next one too. */
  fetch?(request: ListRequest): Promise<ListAnswer>;
  /**
   * For a list that comes page by page: every row that matches, as far as the server gives them. Files and
   * selections ask for them.
   */
  fetchAll?(request: Pick<ListRequest, 'token' | 'path' | 'filters'>): Promise<ListAnswer>;
  /** Makes rows ready, fresh and saved ones alike; those that are ready stay as they are. */
  prepare?(rows: readonly Row[], filters: ListFilters): readonly Row[];
  /** Asks for what some rows still lack, once they are on screen; gives back how to fill it in. */
  complete?(rows: readonly Row[], token: string): Promise<((rows: readonly Row[]) => readonly Row[]) | null>;
}
