import type { Submission, SubmissionVerdict } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

/** What the server says it has paid from the suppliers' funds. */
export interface OrderPaymentResult {
  readonly count: number;
  /** Orders left unpaid, for example because the funds were too small. */
  readonly skipped: number;
  readonly total: number;
  /** The paid orders. Null if the answer doesn't list them. */
  readonly ids: readonly string[] | null;
}

export const MAX_ORDERS_PER_PAYMENT = 400;
export const ORDER_PAYMENTS_PATH = '/order-payments';
const TIMEOUT_MS = 120_000;

/** Orders paid in one request. While that request is unconfirmed, they can only be sent again together. */
export function orderPayments(orderIds: readonly string[], title: string): Submission {
  const records = orderIds.map((id) => `stock-order:${id}` as const);
  return { path: ORDER_PAYMENTS_PATH, content: { order_ids: orderIds }, title, records, timeoutMs: TIMEOUT_MS };
}

export function readOrderPaymentResult(reply: unknown, orderIds: readonly string[]): OrderPaymentResult {
  const { paid_count, skipped_count, total_paid, paid_order_ids } = isJsonRecord(reply) ? reply : {};
  return {
    count: Math.round(amountOrZero(paid_count ?? orderIds.length)),
    skipped: Math.round(amountOrZero(skipped_count)),
    total: Math.round(amountOrZero(total_paid)),
    ids: Array.isArray(paid_order_ids) ? paid_order_ids.map(fieldText).filter(Boolean) : null,
  };
}

/** If the funds are too small, the server reports no error, but 0 paid orders. */
export function readOrderPaymentVerdict(reply: unknown): SubmissionVerdict {
  const { paid_count } = isJsonRecord(reply) ? reply : {};
  return paid_count !== undefined && amountOrZero(paid_count) === 0 ? 'refused' : 'booked';
}
