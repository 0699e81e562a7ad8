import { apiPath } from '@/core/http/apiPath';
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

export const SUPPLIER_ORDER_PAGE_SIZE = 50;
/** The server accepts no more ids in one request. */
export const MAX_ORDER_IDS_PER_REQUEST = 100;
const LONGEST_SEARCH = 80;

export interface SupplierOrderPageQuery {
  readonly limit?: number;
  readonly offset?: number;
  readonly scope?: 'payable' | 'paid' | 'all';
  readonly search?: string;
  readonly ids?: readonly string[];
}

export interface StockOrderPage {
  readonly items: readonly JsonRecord[];
  /** How many orders match on all pages together. */
  readonly total: number;
  readonly unpaidTotal: number;
  readonly unpaidCount: number;
  readonly offset: number;
  readonly limit: number;
  readonly hasMore: boolean;
}

const ROWS = ['items', 'rows', 'data'];
const UNPAID_TOTAL = fieldList('unpaid_total', 'unpaidTotal');
const UNPAID_COUNT = fieldList('unpaid_count', 'unpaidCount');

export function supplierStockOrdersPath(supplierId: string, query: SupplierOrderPageQuery = {}): string {
  const { limit = SUPPLIER_ORDER_PAGE_SIZE, offset = 0, scope, search = '', ids = [] } = query;
  const parameters = new URLSearchParams({ limit: String(limit), offset: String(offset) });
  if (scope === 'payable' || scope === 'paid') parameters.set(scope, '1');
  if (search.trim()) parameters.set('search', search.trim().slice(0, LONGEST_SEARCH));
  if (ids.length > 0) parameters.set('ids', ids.slice(0, MAX_ORDER_IDS_PER_REQUEST).join(','));
  return `${apiPath`/stock-orders/suppliers/${supplierId}`}?${parameters}`;
}

export function parseSupplierStockOrderPage(reply: unknown, requestedLimit = SUPPLIER_ORDER_PAGE_SIZE): StockOrderPage {
  if (Array.isArray(reply)) {
    const items = readRecords(reply);
    const hasMore = items.length >= requestedLimit;
    return { items, total: items.length, unpaidTotal: 0, unpaidCount: 0, offset: 0, limit: requestedLimit, hasMore };
  }
  const page = isJsonRecord(reply) ? reply : {};
  const items = readRecords(ROWS.map((name) => page[name]).find((rows) => rows !== undefined && rows !== null));
  const whole = (value: unknown) => Math.round(amountOrZero(value));
  const offset = Math.max(0, whole(page.offset));
  const total = whole(page.total) || items.length;
  const flags = [page.has_more, page.hasMore];
  return {
    items,
    total,
    unpaidTotal: whole(firstPresent(page, UNPAID_TOTAL)),
    unpaidCount: whole(firstPresent(page, UNPAID_COUNT)),
    offset,
    limit: Math.max(1, whole(page.limit) || requestedLimit),
    hasMore: flags.includes(true) || (!flags.includes(false) && offset + items.length < total),
  };
}
