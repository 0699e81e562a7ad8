import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { expenseListPagingFromPayload } from '@/core/server-calls/pagedReplies';

export const SUPPLIER_EXPENSES_PAGE_SIZE = 150;
const PAGE_TIMEOUT_MS = 45_000;

export interface SupplierExpensesPage {
  readonly items: readonly JsonRecord[];
  /** How many expenses the supplier has. Null if the server doesn't say. */
  readonly total: number | null;
}

export function normalizeSupplierExpensesResponse(reply: unknown): SupplierExpensesPage {
  if (!isJsonRecord(reply)) return { items: readRecords(reply), total: null };
  const { items, rows, total = expenseListPagingFromPayload(reply)?.matched || null } = reply;
  const count = fieldText(total) === '' ? Number.NaN : amountValue(total);
  return { items: readRecords(Array.isArray(items) ? items : rows), total: count >= 0 ? count : null };
}

export async function fetchSupplierExpensesPage(
  token: string,
  supplierId: string,
  { offset, signal }: { readonly offset: number; readonly signal: AbortSignal },
): Promise<SupplierExpensesPage> {
  const path = `${apiPath`/expenses/suppliers/${supplierId}`}?limit=${SUPPLIER_EXPENSES_PAGE_SIZE}&offset=${offset}`;
  return normalizeSupplierExpensesResponse(
    await fetchAuthedResource(path, token, { timeoutMs: PAGE_TIMEOUT_MS, priority: offset === 0, signal }),
  );
}
