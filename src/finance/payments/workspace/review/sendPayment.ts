import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSettledPayments, submitOnce } from '@/core/http/submissionMemory';
import { hashText } from '@/core/text/hashText';
import {
  isPayAttemptPending,
  type PayAttempt,
  readPayAttempts,
  UNCONFIRMED_PAYMENT_MESSAGE,
} from '@/records/payouts/payAttempt';

import { obligationRecordName, type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { buildSettlementSubmission, type SettlementRequest } from '../../settlement/settlementRequest';
import { buildResultsWithOutcome, type PayResult, persistPayResult, readPayResult } from './payResult';

/** How long we wait for an answer from Selcom, in milliseconds. */
export const SELCOM_TIMEOUT_MS = 90_000;
const MOST_KEY = 100;
const SEND = '/requests-approvals/awaiting-payment/execute';

export interface PaymentSendResult {
  /** Null if the payment is unconfirmed. Then it is listed among the unconfirmed payments. */
  readonly result: PayResult | null;
  /** Why the payment was refused, or another message for the user. May be empty. */
  readonly message: string;
  readonly isRefused: boolean;
}

/**
 * Pays approved requests through Selcom. The server ignores idempotency keys here, so a payment is never sent a second
 * time. Requests without a clear result count as pending.
 */
export async function sendPaymentThroughSelcom(
  token: string,
  items: readonly PaymentQueueItem[],
  title: string,
): Promise<PaymentSendResult> {
  const ids = items.map(({ id }) => id);
  const content = { ids, confirm_send: true };
  // A skipped request may still be under way from an earlier attempt. Only a status check can tell.
  const endsOf = (reply: unknown) =>
    readPayAttempts(reply).filter((row) => row.result !== 'skipped' && !isPayAttemptPending(row));
  const outcome = await submitOnce(token, {
    path: SEND,
    content,
    title,
    records: items.map(obligationRecordName),
    timeoutMs: SELCOM_TIMEOUT_MS,
    blocksResend: true,
    send: () => mutateAuthedResource('POST', SEND, token, content, { timeoutMs: SELCOM_TIMEOUT_MS }),
    judge: (reply) => (ids.every((id) => endsOf(reply).some((row) => row.id === id)) ? 'booked' : 'pending'),
  });
  if (outcome.status === 'refused') {
    return notSent(items, parseApiError(outcome.error, 'Not sent. Approved unpaid requests were retained.'));
  }
  const reply = outcome.status === 'held' ? null : outcome.answer;
  const { rows, note } = readPayResult(reply);
  await closeSettledPayments(recordsOf(endsOf(reply)), Date.now());
  const unnamed = items.filter(({ id }) => !rows.some((row) => row.id === id));
  const pending = { results: buildResultsWithOutcome(unnamed, 'pending', UNCONFIRMED_PAYMENT_MESSAGE) };
  persistPayResult(ids, rows.length > 0 ? reply : pending);
  return { result: { rows: [...rows, ...readPayResult(pending).rows], note }, message: '', isRefused: false };
}

/** Asks what became of payments through Selcom. This sends no money, so it is retried after a lost connection. */
export async function checkSelcomPaymentStatus(token: string, ids: readonly string[]): Promise<PayResult> {
  const path = '/requests-approvals/awaiting-payment/check-status';
  const askedAt = Date.now();
  const reply = await fetchAuthedResourcePost(path, token, { ids }, { timeoutMs: SELCOM_TIMEOUT_MS, onlyReads: true });
  const result = readPayResult(reply);
  await closeSettledPayments(recordsOf(result.rows.filter((row) => !isPayAttemptPending(row))), askedAt);
  persistPayResult(ids, reply);
  return result;
}

function recordsOf(requests: readonly PayAttempt[]) {
  return requests.map(({ id }) => obligationRecordName({ kind: 'payment_request', id }));
}

/** Records a payment from an account or from suppliers' funds. */
export async function saveSettlement(
  token: string,
  items: readonly PaymentQueueItem[],
  request: SettlementRequest,
  title: string,
): Promise<PaymentSendResult> {
  const sent = items.map((item, at) => ({ ...item, amount: request.items[at]?.amount ?? 0 }));
  const newKey = settlementIdempotencyKey(sent, request.payment_date);
  const outcome = await submitOnce(token, buildSettlementSubmission(request, title, newKey));
  const fallback = 'Payment was not recorded.';
  if (outcome.status === 'unknown' || outcome.status === 'held') {
    // The list of unconfirmed payments already shows this one.
    const message = outcome.status === 'held' ? formatOutcomeMessage(outcome, fallback)[1] : '';
    return { result: null, message, isRefused: false };
  }
  if (outcome.status === 'refused' && outcome.error !== undefined) {
    return notSent(items, formatOutcomeMessage(outcome, fallback)[1]);
  }
  const result = readPayResult(outcome.answer);
  persistPayResult(
    items.map(({ id }) => id),
    outcome.answer,
  );
  const rows =
    result.rows.length > 0
      ? result.rows
      : readPayResult({ results: buildResultsWithOutcome(items, 'paid', 'Recorded') }).rows;
  return { result: { ...result, rows }, message: '', isRefused: false };
}

function notSent(items: readonly PaymentQueueItem[], message: string): PaymentSendResult {
  const reply = { results: buildResultsWithOutcome(items, 'not_sent', message) };
  persistPayResult(
    items.map(({ id }) => id),
    reply,
  );
  return { result: readPayResult(reply), message, isRefused: true };
}

/** `amount` is what is paid now. */
type PaidItem = Pick<PaymentQueueItem, 'kind' | 'id' | 'paid' | 'outstanding' | 'amount'>;

/**
 * Idempotency key of a payment. It names all items, so every device creates the same key. For part payments, "400+600"
 * means that 400 was paid before and 600 is paid now. A digest replaces long keys, because they don't fit into a
 * header.
 */
export function settlementIdempotencyKey(items: readonly PaidItem[], date: string): string {
  const isInParts = items.some(({ paid, amount, outstanding }) => paid > 0 || amount !== outstanding);
  const parts = isInParts ? items.map(({ paid, amount }) => `-${paid}+${amount}`).join('') : '';
  const named = items.map(paymentItemKey).join('-') + parts;
  return `settle-${date}-${named.length > MOST_KEY ? `${items.length}-${hashText(named)}` : named}`;
}
