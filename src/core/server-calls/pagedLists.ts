import { fetchAuthedBody, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse, unwrapLaravelApiData } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { buildListQuery, dedupeRows } from './listCalls';
import {
  type ExpenseListPaging,
  expenseListPagingFromPayload,
  expenseListRowsFromPayload,
  findNextPageUrl,
  type PagingFigures,
  type PersonalListPaging,
  personalListPagingFromPayload,
} from './pagedReplies';

export interface ListPage<Paging> {
  /** All rows that were loaded so far. */
  readonly rows: readonly JsonRecord[];
  /** True for the last page that this call loads. The call's result says whether all rows were loaded. */
  readonly complete: boolean;
  readonly pageIndex: number;
  readonly paging: Paging | null;
}

export interface PagedListResult<Paging> {
  readonly rows: readonly JsonRecord[];
  /** True if every matching row was loaded. */
  readonly complete: boolean;
  readonly paging: Paging | null;
}

interface PagedOptions<Paging> {
  readonly maxPages?: number;
  /** Whether the first page skips the queue for a slot. Later pages never do. */
  readonly priority?: boolean;
  readonly search?: string;
  readonly signal?: AbortSignal;
  readonly onPage?: (page: ListPage<Paging>) => void;
}

interface SizedOptions<Paging> extends PagedOptions<Paging> {
  readonly limit?: number;
  readonly offset?: number;
}

export interface ExpenseFilters {
  readonly search?: string;
  readonly includeQa?: boolean;
  /** "all" means no filter. */
  readonly payStatus?: string;
}

export interface PersonalFinanceFilters {
  readonly kind: 'expenses' | 'revenues';
  readonly search?: string;
  readonly ownerId?: string;
  readonly from?: string;
  readonly to?: string;
}

export type ExpenseListOptions = ExpenseFilters & SizedOptions<ExpenseListPaging>;
export type PersonalFinanceListOptions = PersonalFinanceFilters & SizedOptions<PersonalListPaging>;
export type InvoiceListOptions = PagedOptions<PagingFigures>;

export const PAGE_TIMEOUT_MS = 180_000;
const INVOICE_PAGE_SIZE = 500;

export function buildExpenseQuery({ search, includeQa, payStatus }: ExpenseFilters): Readonly<Record<string, string>> {
  return {
    search: search ?? '',
    include_qa: includeQa === true ? '1' : '',
    pay_status: payStatus && payStatus !== 'all' ? payStatus : '',
  };
}

export function fetchExpensesListPaged(
  token: string,
  options: ExpenseListOptions = {},
): Promise<PagedListResult<ExpenseListPaging>> {
  return loadPages(token, options, {
    ...pageRange(options),
    pageUrl: (limit, offset) => `/expenses?${buildListQuery({ limit, offset, ...buildExpenseQuery(options) })}`,
    readPaging: expenseListPagingFromPayload,
  });
}

export function fetchPersonalFinanceListPaged(
  token: string,
  options: PersonalFinanceListOptions,
): Promise<PagedListResult<PersonalListPaging>> {
  const { kind, search, ownerId, from, to } = options;
  const path = kind === 'revenues' ? '/personal-revenues' : '/personal-expenses';
  return loadPages(token, options, {
    ...pageRange(options),
    pageUrl: (limit, offset) => `${path}?${buildListQuery({ limit, offset, search, owner_id: ownerId, from, to })}`,
    readPaging: personalListPagingFromPayload,
  });
}

export function fetchInvoicesListPaged(
  token: string,
  options: InvoiceListOptions = {},
): Promise<PagedListResult<PagingFigures>> {
  const search = options.search?.trim();
  const filter = search ? `&search=${encodeURIComponent(search)}` : '';
  return loadPages(token, options, {
    limit: INVOICE_PAGE_SIZE,
    offset: 0,
    maxPages: Math.max(1, options.maxPages ?? Number.POSITIVE_INFINITY),
    pageUrl: (limit, offset) => `/invoices?limit=${limit}&offset=${offset}${filter}`,
    readPaging: expenseListPagingFromPayload,
  });
}

interface CompleteListOptions extends GetOptions {
  readonly readRows?: (reply: unknown) => readonly JsonRecord[];
  readonly maxPages?: number;
  /** Gets all rows so far, whenever the server has more. */
  readonly onProgress?: (rows: readonly JsonRecord[]) => void;
}

/**
 * Loads all rows of a list, also if the server sends it in pages or the address has a limit, such as
 * "/suppliers?limit=500". Fails if some rows can't be loaded, because callers conclude from the list that a record
 * doesn't exist.
 */
export async function fetchCompleteList(
  token: string,
  path: string,
  { readRows = normalizeApiListResponse, maxPages, onProgress, ...options }: CompleteListOptions = {},
): Promise<readonly JsonRecord[]> {
  const limit = Number(/\blimit=(\d+)/.exec(path)?.[1]);
  const rowKey = (row: JsonRecord) => rowId(row) || JSON.stringify(row);
  let rows: readonly JsonRecord[] = [];
  let url = path;
  for (let count = 1; ; count += 1) {
    const body = await fetchAuthedBody(url, token, options);
    const page = readRows(unwrapLaravelApiData(body));
    const known = new Set(rows.map(rowKey));
    const added = known.size > 0 ? page.filter((row) => !known.has(rowKey(row))) : page;
    // Some servers ignore the offset and send the first page again.
    const isRepeated = added.length === 0;
    rows = [...rows, ...added];
    const next = findNextPageUrl(url, body, rows.length);
    // A page with as many rows as requested may not be the last one.
    if (next === null && (page.length !== limit || isRepeated)) return rows;
    onProgress?.(rows);
    if (isRepeated || count === maxPages) throw new Error("Couldn't load the whole list. Try again.");
    url = next ?? `${path}&offset=${rows.length}`;
  }
}

interface PageRange {
  readonly limit: number;
  readonly offset: number;
  readonly maxPages: number;
}

interface PageSource<Paging> extends PageRange {
  readonly pageUrl: (limit: number, offset: number) => string;
  readonly readPaging: (reply: unknown) => Paging | null;
}

function pageRange({ limit = 80, offset = 0, maxPages = 1 }: Partial<PageRange>): PageRange {
  return {
    limit: Math.min(200, Math.max(1, limit)),
    offset: Math.max(0, offset),
    maxPages: Math.max(1, maxPages),
  };
}

/** Loads page after page. If a later page fails, returns the rows that were loaded before. */
async function loadPages<Paging extends PagingFigures>(
  token: string,
  { priority = true, signal, onPage }: PagedOptions<Paging>,
  { limit, maxPages, offset: start, pageUrl, readPaging }: PageSource<Paging>,
): Promise<PagedListResult<Paging>> {
  let rows: readonly JsonRecord[] = [];
  let firstPage: readonly JsonRecord[] = [];
  let paging: Paging | null = null;

  for (let offset = start; ; ) {
    let body: unknown;
    try {
      const isFirst = offset === start;
      const options = { timeoutMs: PAGE_TIMEOUT_MS, priority: priority && isFirst, signal };
      body = await fetchAuthedBody(pageUrl(limit, offset), token, options);
    } catch (error) {
      if (!rows.length) throw error;
      return { rows, complete: false, paging };
    }
    const reply = unwrapLaravelApiData(body);
    const page = expenseListRowsFromPayload(reply);
    paging = readPaging(reply) ?? readPaging(body);

    const merged = dedupeRows([...rows, ...page], rowId);
    // A page with fewer or more rows than requested is the last one, unless the server counts more rows.
    const isEnd = page.length !== limit && start + merged.length >= (paging?.matched ?? 0);
    const complete = paging ? paging.complete || (isEnd && paging.matched > 0) : isEnd;
    if (!page.length) return { rows, complete, paging };

    const bringsNothing = merged.length === rows.length || isSamePage(page, firstPage);
    // The server ignores the offset, so further requests would never end.
    if (bringsNothing && !isEnd) return { rows, complete: false, paging };
    if (!rows.length) firstPage = page;
    rows = merged;

    const pageIndex = Math.floor(offset / limit);
    const isLast = complete || isEnd || pageIndex + 1 >= maxPages;
    onPage?.({ rows, complete: isLast, pageIndex, paging });
    if (isLast) return { rows, complete, paging };
    offset += page.length;
  }
}

function rowId(row: JsonRecord | undefined): string {
  return fieldText(row?.id);
}

function isSamePage(page: readonly JsonRecord[], other: readonly JsonRecord[]): boolean {
  return page.length === other.length && rowId(page[0]) === rowId(other[0]);
}
