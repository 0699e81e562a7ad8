import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { buildStockOrderSubmission } from '@/records/orders/buildStockOrderSubmission';
import type { FormSubmission } from '@/resource-list/forms/submitBookingForm';

import { EDITABLE_ORDER_TYPES } from './stockOrderForm';

/**
 * If an earlier attempt was booked with other values, the order can be corrected, unless its type doesn't allow that or
 * the customer is new.
 */
export function buildCorrectableOrderSubmission(token: string, body: JsonRecord): FormSubmission {
  const { order_type, new_customer, ...facts } = body;
  const canBeCorrected = EDITABLE_ORDER_TYPES.includes(fieldText(order_type)) && !new_customer;
  return {
    ...buildStockOrderSubmission(token, body),
    correctable: canBeCorrected
      ? {
          fields: [...Object.keys(facts), 'customer_notes'],
          correct: (now, id) => mutateAuthedResource('PUT', apiPath`/stock-orders/${id}`, now, body),
        }
      : undefined,
  };
}
