/*
 * Loads balance transfers page by page, newest first within each page, and can gather all matches
 * for an export. A request passes from the filters to a query, then through a short-lived cache of
 * one first page, and then to whichever of two addresses the server knows. The cache is dropped
 * when a write may have changed the list, and a server without the list is left alone for a while.
 * The export uses the same path but bypasses the cache.
 */
import { getApiBaseUrl } from '@/core/http/apiBase';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isMissingRouteLikeError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from './autoReload';
import { balanceTransferId, sortNewestTransfersFirst } from './balanceTransferRows';
import { buildListQuery, dedupeRows, readPagingNumber } from './listCalls';
import { type PagingFigures, readPagingFigures } from './pagedReplies';
import { BALANCE_TRANSFER_EXPORT_PAGE_SIZE, shouldStopBalanceTransferExport } from './transferExportRules';

export interface BalanceTransferFilters {
  readonly q?: string;
  readonly fromSupplierId?: string;
  readonly toSupplierId?: string;
  readonly fromDate?: string;
  readonly toDate?: string;
  readonly includeQa?: boolean;
}

export interface BalanceTransferListOptions extends BalanceTransferFilters {
  readonly limit?: number;
  readonly offset?: number;
  /** Asks the server even if the first page was loaded a moment ago. */
  readonly forceRefresh?: boolean;
}

export interface BalanceTransferPaging extends PagingFigures {
  readonly totals: { readonly count: number; readonly amount: number };
}

export interface BalanceTransferListPage {
  readonly rows: readonly JsonRecord[];
  readonly paging: BalanceTransferPaging | null;
}

/**
 * Both flags can be false: if no reply had paging figures, matched stays null and nothing confirms
 * that the rows are complete.
 */
export interface MatchingBalanceTransfers {
  readonly rows: readonly JsonRecord[];
  readonly matched: number | null;
  readonly complete: boolean;
  readonly truncated: boolean;
}

interface FirstPage {
  readonly at: number;
  /** The session and the query for which this page was loaded. */
  readonly key: string;
  readonly page: BalanceTransferListPage;
}

const DEFAULT_LIMIT = 80;
const CACHE_MS = 10_000;
const ROUTE_PAUSE_MS = 60_000;
export const BALANCE_TRANSFER_ROUTE_MISSING = 'Balance transfer list route not found.';

let cache: { firstPage?: FirstPage } = {};
/** Services that don't offer this list, by address, and until when they aren't asked again. */
const routesMissingUntil = new Map<string, number>();

/** Starts a new cache. A request that is still running puts its page into the old one. */
export function invalidateBalanceTransferListApiCache(): void {
  cache = {};
}

// Registered once on import and kept as long as the module lives. It acts as soon as a write ends,
// without the quiet time that reloads wait for, so a reload can't be given the old page.
watchOutdatedAnswers(() => ['/balance-transfer'], invalidateBalanceTransferListApiCache);

/**
 * Brings loose input into range: a limit of 500 becomes 200, while 0, a negative number or NaN
 * becomes 80. A search of one letter is left blank, and dates keep their first ten characters. The
 * result is also part of the cache key, so inputs that are cleaned to the same query share a page.
 */
export function balanceTransferListQuery(options: BalanceTransferListOptions): string {
  const limit = Math.floor(options.limit ?? 0);
  const search = options.q?.trim() ?? '';
  return buildListQuery({
    limit: limit > 0 ? Math.min(200, limit) : DEFAULT_LIMIT,
    offset: firstRow(options),
    q: search.length >= 2 ? search : '',
    from_supplier_id: options.fromSupplierId,
    to_supplier_id: options.toSupplierId,
    from_date: options.fromDate?.trim().slice(0, 10),
    to_date: options.toDate?.trim().slice(0, 10),
    include_qa: options.includeQa ? '1' : '',
  });
}

function firstRow({ offset = 0 }: BalanceTransferListOptions): number {
  // NaN and negative offsets become 0, and 2.7 becomes 2. The cache check uses this same value, so
  // what counts as the first page agrees with what is sent.
  return Math.max(0, Math.floor(offset) || 0);
}

export function readBalanceTransferPaging(reply: unknown): BalanceTransferPaging | null {
  const paging = isJsonRecord(reply) ? reply.paging : null;
  if (!isJsonRecord(paging)) return null;
  const totals = isJsonRecord(paging.totals) ? paging.totals : {};
  return {
    ...readPagingFigures(paging),
    limit: readPagingNumber(paging.limit, DEFAULT_LIMIT),
    totals: { count: readPagingNumber(totals.count ?? paging.matched), amount: readPagingNumber(totals.amount) },
  };
}

export async function fetchBalanceTransferList(
  token: string,
  options: BalanceTransferListOptions = {},
): Promise<BalanceTransferListPage> {
  const query = balanceTransferListQuery(options);
  // The token is included so that one session never gets a page that was loaded for another.
  const key = `${token}\n${query}`;
  const isFirstPage = firstRow(options) === 0;
  if (options.forceRefresh) invalidateBalanceTransferListApiCache();

  const { firstPage } = cache;
  if (isFirstPage && firstPage?.key === key && Date.now() - firstPage.at <= CACHE_MS) return firstPage.page;

  // Keep hold of this object before waiting. If a write replaces the cache during the request, the
  // possibly outdated page lands in the discarded object and isn't served later.
  const target = cache;
  const reply = await askForList(token, query);
  const page: BalanceTransferListPage = {
    rows: sortNewestTransfersFirst(normalizeApiListResponse(reply)),
    paging: readBalanceTransferPaging(reply),
  };
  if (isFirstPage) target.firstPage = { at: Date.now(), key, page };
  return page;
}

/** A server that doesn't offer the list isn't asked again for a minute. Each further call restarts this minute. */
async function askForList(token: string, query: string): Promise<unknown> {
  const service = getApiBaseUrl();
  // Starts the pause and also builds the error, so the early refusal and a failed request behave
  // alike.
  const routesMissing = () => {
    routesMissingUntil.set(service, Date.now() + ROUTE_PAUSE_MS);
    return new Error(BALANCE_TRANSFER_ROUTE_MISSING);
  };
  if ((routesMissingUntil.get(service) ?? 0) > Date.now()) throw routesMissing();
  try {
    const reply = await requestFirstKnownAddress(
      ['/balance-transfers', '/balance-transfer'],
      isMissingRouteLikeError,
      (path) => fetchAuthedResource(`${path}?${query}`, token, { timeoutMs: 15_000, priority: true }),
    );
    routesMissingUntil.delete(service);
    return reply;
  } catch (error) {
    // Other failures, such as a timeout, pass through unchanged and start no pause, so the next
    // call may ask again.
    throw isMissingRouteLikeError(error) ? routesMissing() : error;
  }
}

/** Loads every matching transfer, page by page. The export rules decide whether the rows may be written to a file. */
export async function fetchAllMatchingBalanceTransfers(
  token: string,
  filters: BalanceTransferFilters = {},
): Promise<MatchingBalanceTransfers> {
  const limit = BALANCE_TRANSFER_EXPORT_PAGE_SIZE;
  let rows: readonly JsonRecord[] = [];
  let matched: number | null = null;
  let complete = false;
  let offset = 0;
  // The loop has no limit of its own and relies on the stop rule. An error on any page rejects the
  // whole call, and the rows gathered so far are lost.
  for (let pageIndex = 0; ; pageIndex += 1) {
    const page = await fetchBalanceTransferList(token, { ...filters, limit, offset, forceRefresh: true });
    // A page without paging figures leaves the values of the previous page in place.
    if (page.paging) ({ matched, complete } = page.paging);
    // A transfer saved during the export can push a row onto the next page, where it would arrive
    // a second time.
    rows = dedupeRows([...rows, ...page.rows], balanceTransferId);
    // Counts the rows as sent, before duplicates are removed. If 2 of 100 rows are repeats, the
    // offset grows by 100 but the result by only 98.
    offset += page.rows.length;
    const { stop, truncated } = shouldStopBalanceTransferExport({
      pageIndex,
      returned: page.rows.length,
      pageLimit: limit,
      matched,
      fetched: rows.length,
      complete,
    });
    if (!stop) continue;
    // With 120 matches and 118 rows, the result is short unless the server called the list
    // complete. A truncated export is short in any case, and then complete is false whatever the
    // server said.
    const isShort = truncated || (matched !== null && rows.length < matched && !complete);
    return { rows, matched, complete: complete && !isShort, truncated: isShort };
  }
}
