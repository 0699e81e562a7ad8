import { mutateAuthedResource } from '@/core/http/authedCalls';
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
const TIMEOUT_MS = 120_000;

export async function postOrderPayments(token: string, orderIds: readonly string[]): Promise<PaidOrders> {
  const body = { order_ids: orderIds };
  const reply = await mutateAuthedResource('POST', '/order-payments', token, body, { timeoutMs: TIMEOUT_MS });
  const { paid_count, skipped_count, total_paid, paid_order_ids } = isJsonRecord(reply) ? reply : {};
  return {
    count: Math.round(readableAmount(paid_count ?? orderIds.length)),
    skipped: Math.round(readableAmount(skipped_count)),
    total: Math.round(readableAmount(total_paid)),
    ids: Array.isArray(paid_order_ids) ? paid_order_ids.map(fieldText).filter(Boolean) : null,
  };
}
