import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero, roundToCents } from '@/core/money/amounts';

import { readPagingNumber } from './listCalls';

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
  return places.find(Array.isArray)?.filter(isJsonRecord) ?? [];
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
