import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** Fields that the server didn't send are undefined. */
export interface OrderPayment extends JsonRecord {
  readonly id?: string;
  readonly order_id?: string;
  readonly amount_paid?: number;
  readonly payment_date?: string;
  readonly description: string | null;
  readonly order_number?: string;
}

const NUMBER = fieldList('order_number', 'payment.order_number');

/** Reads the payment from the server's answer after one installment was paid. */
export function readOrderPlanPayResponse(reply: unknown): OrderPayment | null {
  if (!isJsonRecord(reply) || !isJsonRecord(reply.payment)) return null;
  return readPayment(reply.payment, firstFilledText(reply, NUMBER));
}

/**
 * Reads the payments from the server's answer after all due installments were paid. Leaves out those without an id or
 * an order.
 */
export function readOrderPlanRunDuePayments(reply: unknown): readonly OrderPayment[] {
  return readRecords(isJsonRecord(reply) ? reply.payments : null)
    .map((payment) => readPayment(payment, fieldText(payment.order_number)))
    .filter(({ id, order_id }) => id && order_id);
}

function readPayment(payment: JsonRecord, orderNumber: string): OrderPayment {
  const { description } = payment;
  return {
    id: fieldText(payment.id) || undefined,
    order_id: fieldText(payment.order_id) || undefined,
    amount_paid: Math.round(amountOrZero(payment.amount_paid)) || undefined,
    payment_date: fieldText(payment.payment_date).slice(0, 10) || undefined,
    description: description === undefined || description === null ? null : String(description),
    order_number: orderNumber || undefined,
  };
}
