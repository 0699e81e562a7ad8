import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { holdsLatest } from '@/core/http/openSubmission';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import type { FormSubmission } from '@/resource-list/forms/bookForm';

import { EDITED_TYPES } from './stockOrderForm';

const PATH = '/stock-orders';
const TIMEOUT_MS = 60_000;

/** A new order, as it is booked once. */
export function newStockOrder(token: string, body: JsonRecord): FormSubmission {
  const { order_type, new_customer, ...facts } = body;
  const canBeCorrected = EDITED_TYPES.includes(fieldText(order_type)) && !new_customer;
  return {
    path: PATH,
    content: body,
    timeoutMs: TIMEOUT_MS,
    // The server heeds the key: what had no answer may be sent again at once.
    send: ({ idempotencyKey }) =>
      mutateAuthedResource('POST', PATH, token, body, { idempotencyKey, timeoutMs: TIMEOUT_MS }),
    judge: (answer, contents) => (holdsLatest(orderAsSent(answer), contents) ? 'booked' : 'booked before'),
    correctable: canBeCorrected
      ? {
          fields: [...Object.keys(facts), 'customer_notes'],
          correct: (now, id) => mutateAuthedResource('PUT', apiPath`/stock-orders/${id}`, now, body),
        }
      : undefined,
  };
}

/** An order in the books, by the names under which one is sent. */
function orderAsSent(answer: unknown): JsonRecord {
  const order = isJsonRecord(answer) ? answer : {};
  const lines = recordsIn(order.ordered_items);
  return {
    ...order,
    order_person: order.order_person_id,
    ...(lines.length > 0 && { ordered_items: lines.map((line) => ({ ...line, id: line.item_id ?? line.id })) }),
  };
}
