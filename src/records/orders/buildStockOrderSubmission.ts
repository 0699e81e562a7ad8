import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { Submission } from '@/core/http/submissionMemory';
import { hasLatestContent } from '@/core/http/unconfirmedSubmission';
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

const STOCK_ORDERS = '/stock-orders';
const TIMEOUT_MS = 60_000;

/** A new stock order, which is never booked twice. */
export function buildStockOrderSubmission(token: string, body: JsonRecord): Submission {
  return {
    path: STOCK_ORDERS,
    content: body,
    timeoutMs: TIMEOUT_MS,
    // The server recognises the key, so an order without an answer can be sent again at once.
    send: ({ idempotencyKey }) =>
      mutateAuthedResource('POST', STOCK_ORDERS, token, body, { idempotencyKey, timeoutMs: TIMEOUT_MS }),
    judge: (answer, contents) => (hasLatestContent(orderAsSent(answer), contents) ? 'booked' : 'booked before'),
  };
}

/** A saved order with the field names of a new one, to compare them. */
function orderAsSent(answer: unknown): JsonRecord {
  const order = isJsonRecord(answer) ? answer : {};
  const lines = readRecords(order.ordered_items);
  return {
    ...order,
    order_person: order.order_person_id,
    ...(lines.length > 0 && { ordered_items: lines.map((line) => ({ ...line, id: line.item_id ?? line.id })) }),
  };
}
