import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { stockOrderSubmission } from '@/records/orders/stockOrderSubmission';
import type { FormSubmission } from '@/resource-list/forms/bookForm';

import { EDITED_TYPES } from './stockOrderForm';

/**
 * If an earlier attempt was booked with other values, the order can be corrected, unless its type doesn't allow that or
 * the customer is new.
 */
export function newStockOrder(token: string, body: JsonRecord): FormSubmission {
  const { order_type, new_customer, ...facts } = body;
  const canBeCorrected = EDITED_TYPES.includes(fieldText(order_type)) && !new_customer;
  return {
    ...stockOrderSubmission(token, body),
    correctable: canBeCorrected
      ? {
          fields: [...Object.keys(facts), 'customer_notes'],
          correct: (now, id) => mutateAuthedResource('PUT', apiPath`/stock-orders/${id}`, now, body),
        }
      : undefined,
  };
}
