import { besideDrafts } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { asBatch } from './batch-payment/batchDraft';
import { batchPayment } from './batch-payment/batchPayment';
import type { MoneyStage } from './framedOrders';
import { type InvoicePaymentDraft, readPaymentDraft } from './invoice-payment/paymentDraft';
import { answerMoneyOrder } from './moneyOrders';

/** What an order has passed over stands above its summary: nobody would read it above that of several. */
const PASSES_OVER = /Sijachukua|Sijaelewa/;

const orders = { start: () => true, ask: () => true };

/** The payment of an invoice that an order asks for, if nothing is left to be asked. */
async function paymentIn(
  words: string,
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<InvoicePaymentDraft | null> {
  const alone = createTurn(words, besideDrafts(turn.session).session, turn.options);
  const answered = await answerMoneyOrder(alone, stages, orders);
  const draft = answered?.session.invoicePaymentDraft;
  return draft?.awaitingConfirmation === true && !PASSES_OVER.test(answered?.message ?? '')
    ? readPaymentDraft(draft)
    : null;
}

/**
 * "HL-0370 2m na HL-0321 1.5m", "HL-0321 pia": payments of invoices that are ordered each for itself are summed up, and
 * booked, together. Null where one of the orders is anything else.
 */
export async function payTogether(
  requests: readonly string[],
  turn: Turn,
  stages: readonly MoneyStage[],
  open: readonly InvoicePaymentDraft[] = [],
): Promise<AssistantTurnResult | null> {
  const payments = [...open];
  for (const words of requests) {
    const payment = await paymentIn(words, turn, stages);
    if (!payment) return null;
    payments.push(payment);
  }
  const batch = asBatch(payments);
  return batch && batchPayment.sumUp(batch, createTurn('', turn.session, turn.options));
}
