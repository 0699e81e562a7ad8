import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { buildListQuery, readPagingNumber } from './listCalls';
import {
  buildExpenseQuery,
  type ExpenseFilters,
  fetchExpensesListPaged,
  fetchPersonalFinanceListPaged,
  PAGE_TIMEOUT_MS,
  type PagedListResult,
  type PersonalFinanceFilters,
} from './pagedLists';
import type { PagingFigures } from './pagedReplies';

/** The rows of an export. `truncated` means that the server has more matching rows than these. */
export interface MatchingExportRows {
  readonly rows: readonly JsonRecord[];
  readonly matched: number;
  readonly truncated: boolean;
}

export interface MatchingExpenseExportRows extends MatchingExportRows {
  readonly includeQa: boolean;
}

export interface ExpenseMatchingIds {
  readonly ids: readonly string[];
  readonly matched: number;
  readonly truncated: boolean;
}

const EXPORT_PAGE_SIZE = 200;

export async function fetchExpensesMatchingForExport(
  token: string,
  { search, includeQa, payStatus }: ExpenseFilters = {},
): Promise<MatchingExpenseExportRows> {
  const filters = { search, includeQa, payStatus };
  const list = await fetchExpensesListPaged(token, { ...filters, limit: EXPORT_PAGE_SIZE, maxPages: 20 });
  return { ...exportRows(list), includeQa: includeQa === true };
}

export async function fetchPersonalFinanceMatchingForExport(
  token: string,
  { kind, search, ownerId, from, to }: PersonalFinanceFilters,
): Promise<MatchingExportRows> {
  const filters = { kind, search, ownerId, from, to };
  return exportRows(await fetchPersonalFinanceListPaged(token, { ...filters, limit: EXPORT_PAGE_SIZE, maxPages: 40 }));
}

function exportRows({ rows, complete, paging }: PagedListResult<PagingFigures>): MatchingExportRows {
  const matched = Math.max(0, paging?.matched ?? rows.length);
  return { rows, matched, truncated: !complete || rows.length < matched };
}

/** Loads only the ids, to select all matching expenses and not only those on the page. */
export async function fetchExpenseMatchingIds(
  token: string,
  filters: ExpenseFilters = {},
): Promise<ExpenseMatchingIds> {
  const query = buildListQuery({ ids_only: '1', ...buildExpenseQuery(filters) });
  const reply = await fetchAuthedResource(`/expenses?${query}`, token, { timeoutMs: PAGE_TIMEOUT_MS, priority: true });
  const answer = isJsonRecord(reply) ? reply : {};
  const { ids: sent, paging } = isJsonRecord(answer.data) ? answer.data : answer;
  const ids = Array.isArray(sent) ? sent.map(fieldText).filter(Boolean) : [];
  const figures = isJsonRecord(paging) ? paging : {};
  return {
    ids,
    matched: Math.max(0, readPagingNumber(figures.matched, ids.length)),
    truncated: figures.truncated === true,
  };
}
