import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, isNoValue, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero, roundToCents } from '@/core/money/amounts';

import { buildListQuery, readPagingNumber } from './listCalls';

export interface PagingFigures {
  readonly limit: number;
  readonly offset: number;
  readonly returned: number;
  readonly matched: number;
  readonly complete: boolean;
  readonly totals_scope?: string;
}

export interface ExpenseListPaging extends PagingFigures {
  readonly include_qa: boolean;
  readonly totals?: { readonly amount: number; readonly paid: number; readonly unpaid: number };
}

export interface PersonalListPaging extends PagingFigures {
  readonly truncated: boolean;
  readonly totals: { readonly tzs: number; readonly usd: number };
}

/** The rows of one page of expenses, personal records or invoices. */
export function expenseListRowsFromPayload(reply: unknown): readonly JsonRecord[] {
  const places = isJsonRecord(reply)
    ? [reply.items, reply.data, isJsonRecord(reply.data) ? reply.data.items : null]
    : [reply];
  return places.find(Array.isArray)?.filter(isJsonRecord) ?? normalizeApiListResponse(reply);
}

/** Beside one of these fields, `total` is a number of rows. Elsewhere it may be money or litres. */
const PAGE_FIELDS = ['limit', 'per_page', 'page', 'current_page', 'offset'];

/** The address of the page after `rowCount` rows. Null unless the answer clearly says that there is one. */
export function findNextPageUrl(url: string, reply: unknown, rowCount: number): string | null {
  if (!isJsonRecord(reply)) return null;
  const { data, paging, pagination, meta, links } = reply;
  for (const part of [reply, paging, pagination, meta, links].filter(isJsonRecord)) {
    const { total, matched = total, current_page, page = current_page, has_more } = part;
    const countsRows = part !== reply || PAGE_FIELDS.some((name) => name in part);
    const isEnd = isNoValue(has_more) || isYesValue(part.complete);
    const isCounted = countsRows && !isEnd && Number(matched) > rowCount;
    const link = fieldText(part.next) || fieldText(part.next_page_url);
    if (!link && !isCounted && !isYesValue(has_more) && !(Number(page) < Number(part.last_page))) continue;

    const known = readQuery(url);
    const next = Number(page) ? { page: Number(page) + 1 } : { limit: known.limit ?? 200, offset: rowCount };
    // Takes only the query of a link, because a server behind a gateway doesn't know its own address.
    return `${url.split('?')[0]}?${buildListQuery({ ...known, ...(link.includes('?') ? readQuery(link) : next) })}`;
  }
  return findNextPageUrl(url, data, rowCount);
}

function readQuery(url: string): Readonly<Record<string, string>> {
  return Object.fromEntries(new URLSearchParams(url.split('?')[1]));
}

export function readPagingFigures(paging: JsonRecord): PagingFigures {
  return {
    limit: readPagingNumber(paging.limit),
    offset: readPagingNumber(paging.offset),
    returned: readPagingNumber(paging.returned),
    matched: readPagingNumber(paging.matched),
    complete: paging.complete === true,
    totals_scope: fieldText(paging.totals_scope) || undefined,
  };
}

export function expenseListPagingFromPayload(reply: unknown): ExpenseListPaging | null {
  if (!isJsonRecord(reply)) return null;
  const paging = reply.paging ?? (isJsonRecord(reply.data) ? reply.data.paging : null);
  if (!isJsonRecord(paging)) return null;
  const { totals } = paging;
  return {
    ...readPagingFigures(paging),
    include_qa: paging.include_qa === true,
    // A total that can't be read isn't 0.
    totals:
      isJsonRecord(totals) && amountOrNull(totals.amount) !== null
        ? {
            amount: readPagingNumber(totals.amount),
            paid: readPagingNumber(totals.paid),
            unpaid: readPagingNumber(totals.unpaid),
          }
        : undefined,
  };
}

export function personalListPagingFromPayload(reply: unknown): PersonalListPaging | null {
  if (!isJsonRecord(reply)) return null;
  const { paging } = isJsonRecord(reply.data) ? reply.data : reply;
  if (!isJsonRecord(paging)) return null;
  const totals = isJsonRecord(paging.totals) ? paging.totals : {};
  return {
    ...readPagingFigures(paging),
    truncated: paging.truncated === true,
    totals: { tzs: readPagingNumber(totals.tzs ?? totals.amount), usd: roundToCents(amountOrZero(totals.usd)) },
  };
}
