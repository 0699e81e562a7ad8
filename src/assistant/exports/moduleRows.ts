import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { ModuleId } from '@/core/navigation/moduleIds';
import {
  fetchExpensesListPaged,
  fetchInvoicesListPaged,
  fetchPersonalFinanceListPaged,
} from '@/core/server-calls/pagedLists';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { findModule } from '@/navigation/modules/registry';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import { matchesLooseSearch } from '@/records/matching/looseSearch';
import { FileExportError } from '@/reports/writers/fileExportError';

import type { ActionOptions } from '../actions/actionResult';
import { canAccessModule } from '../actions/moduleAccess';
import { loadApiRows } from '../answers/reading/companyLists';
import type { Period } from '../language/periodRanges';
import { buildSearchableText, removeSecrets } from './dataTable';

export interface ModuleRequest {
  readonly moduleId: ModuleId;
  readonly searchQuery?: string;
  readonly invoiceFilter?: InvoiceFilter;
  readonly period?: Period;
}

/** Reasons why there are no rows, in the language of the request. */
export interface NoRowsTexts {
  special(title: string): string;
  hidden(title: string): string;
  noList(title: string): string;
  nothing(title: string, search: string): string;
}

/** Modules that have an export of their own on their screen. */
const SPECIAL = new Set<ModuleId>(['reports-center', 'stats', 'metadata-trucks', 'owner-assets']);
const ALL_PAGES = { limit: 200, maxPages: Number.POSITIVE_INFINITY };

/** Returns why a module's rows can't be exported, or null if they can. Runs before anything is loaded. */
export function moduleExportRefusal(
  { moduleId }: Pick<ModuleRequest, 'moduleId'>,
  { role, showAllModules }: ActionOptions,
  texts: NoRowsTexts,
): string | null {
  const module = findModule(moduleId);
  if (SPECIAL.has(moduleId)) return texts.special(module.title);
  if (!canAccessModule(moduleId, role, showAllModules)) return texts.hidden(module.title);
  return module.endpoint.trim() ? null : texts.noList(module.title);
}

/** Throws if only some of the invoices could be loaded, because an incomplete list would look complete. */
async function loadInvoiceRows(token: string, filter: InvoiceFilter): Promise<readonly JsonRecord[]> {
  if (filter === 'unpaid') return loadApiRows('/invoices/unpaid', token);
  const { rows, complete } = await fetchInvoicesListPaged(token);
  if (!complete) throw new FileExportError('Couldn’t load all invoices. Try again.');
  return filter === 'paid' ? rows.filter(({ status }) => fieldText(status).toLowerCase() === 'paid') : rows;
}

const DAY = fieldList(
  'invoice_date',
  'expense_date',
  'payment_date',
  'revenue_date',
  'order_date',
  'transfer_date',
  'transaction_date',
  'start_date',
  'date',
  'created_at',
);

function isOfDays(row: JsonRecord, { from, to }: Period): boolean {
  const day = firstFilledText(row, DAY).slice(0, 10);
  return from <= day && day <= to;
}

/** Loads the rows of a module that match the request, without passwords and other secrets. */
export async function loadModuleRows(
  token: string,
  { moduleId, searchQuery = '', invoiceFilter = 'all', period }: ModuleRequest,
): Promise<readonly JsonRecord[]> {
  const read =
    moduleId === 'invoices' ? await loadInvoiceRows(token, invoiceFilter) : await readAll(token, findModule(moduleId));
  const ofDays = period ? read.filter((row) => isOfDays(row, period)) : read;
  const rows = ofDays.map(removeSecrets);
  const search = searchQuery.trim();
  return search ? rows.filter((row) => matchesLooseSearch(buildSearchableText(row), search)) : rows;
}

/** Loads all rows, page by page if needed. Throws if a page fails, because an incomplete list would look complete. */
async function readAll(token: string, { endpoint, title }: ModuleEntry): Promise<readonly JsonRecord[]> {
  const paged = pagesOf(token, endpoint.trim());
  if (!paged) return normalizeApiListResponse(await fetchAuthedResource(endpoint.trim(), token, { priority: true }));
  const { rows, complete } = await paged;
  if (!complete) throw new FileExportError(`Couldn’t load all rows of ${title}. Try again.`);
  return rows;
}

function pagesOf(token: string, endpoint: string) {
  if (endpoint === '/expenses') return fetchExpensesListPaged(token, ALL_PAGES);
  if (endpoint === '/personal-expenses')
    return fetchPersonalFinanceListPaged(token, { kind: 'expenses', ...ALL_PAGES });
  if (endpoint === '/personal-revenues')
    return fetchPersonalFinanceListPaged(token, { kind: 'revenues', ...ALL_PAGES });
  return null;
}
