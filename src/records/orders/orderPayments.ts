import type { Submission, Verdict } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

/** What the server says that it paid out of the suppliers' funds. */
export interface PaidOrders {
  readonly count: number;
  /** Left unpaid, as when the funds are too small. */
  readonly skipped: number;
  readonly total: number;
  /** Null where the answer doesn't name them. */
  readonly ids: readonly string[] | null;
}

export const MOST_ORDERS_AT_ONCE = 400;
export const ORDER_PAYMENTS_PATH = '/order-payments';
const TIMEOUT_MS = 120_000;

/** Orders that are paid together. They stay together until the server has answered clearly. */
export function orderPayments(orderIds: readonly string[], title: string): Submission {
  const records = orderIds.map((id) => `stock-order:${id}` as const);
  return { path: ORDER_PAYMENTS_PATH, content: { order_ids: orderIds }, title, records, timeoutMs: TIMEOUT_MS };
}

export function readPaidOrders(reply: unknown, orderIds: readonly string[]): PaidOrders {
  const { paid_count, skipped_count, total_paid, paid_order_ids } = isJsonRecord(reply) ? reply : {};
  return {
    count: Math.round(readableAmount(paid_count ?? orderIds.length)),
    skipped: Math.round(readableAmount(skipped_count)),
    total: Math.round(readableAmount(total_paid)),
    ids: Array.isArray(paid_order_ids) ? paid_order_ids.map(fieldText).filter(Boolean) : null,
  };
}

/** Funds that are too small pay nothing, and the server says so in an answer like any other. */
export function judgeOrderPayments(reply: unknown): Verdict {
  const { paid_count } = isJsonRecord(reply) ? reply : {};
  return paid_count !== undefined && readableAmount(paid_count) === 0 ? 'refused' : 'booked';
}
