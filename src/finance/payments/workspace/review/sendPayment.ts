import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { outcomeWords } from '@/core/http/outcomeWords';
import { closeSettledPayments, submitOnce } from '@/core/http/submissionMemory';
import { textDigest } from '@/core/text/textDigest';
import { isInFlight, NO_CLEAR_ANSWER, type PayAttempt, readPayAttempts } from '@/records/payouts/payAttempt';

import { itemKey, obligationRecord, type PaymentQueueItem } from '../../queue/queueItem';
import { type SettlementRequest, settlementSubmission } from '../../settlement/settlementRequest';
import { type PayResult, persistPayResult, readPayResult, resultsWithSameOutcome } from './payResult';

/** How long we wait for an answer from Selcom, in milliseconds. */
export const PROVIDER_MS = 90_000;
const MOST_KEY = 100;
const SEND = '/requests-approvals/awaiting-payment/execute';

export interface Sent {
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
export async function sendThroughSelcom(
  token: string,
  items: readonly PaymentQueueItem[],
  title: string,
): Promise<Sent> {
  const ids = items.map(({ id }) => id);
  const content = { ids, confirm_send: true };
  // A skipped request may still be under way from an earlier attempt. Only a status check can tell.
  const endsOf = (reply: unknown) =>
    readPayAttempts(reply).filter((row) => row.result !== 'skipped' && !isInFlight(row));
  const outcome = await submitOnce(token, {
    path: SEND,
    content,
    title,
    records: items.map(obligationRecord),
    timeoutMs: PROVIDER_MS,
    neverAgain: true,
    send: () => mutateAuthedResource('POST', SEND, token, content, { timeoutMs: PROVIDER_MS }),
    judge: (reply) => (ids.every((id) => endsOf(reply).some((row) => row.id === id)) ? 'booked' : 'pending'),
  });
  if (outcome.status === 'refused') {
    return notSent(items, parseApiError(outcome.error, 'Not sent. Approved unpaid requests were retained.'));
  }
  const reply = outcome.status === 'held' ? null : outcome.answer;
  const { rows, note } = readPayResult(reply);
  await closeSettledPayments(recordsOf(endsOf(reply)), Date.now());
  const unnamed = items.filter(({ id }) => !rows.some((row) => row.id === id));
  const pending = { results: resultsWithSameOutcome(unnamed, 'pending', NO_CLEAR_ANSWER) };
  persistPayResult(ids, rows.length > 0 ? reply : pending);
  return { result: { rows: [...rows, ...readPayResult(pending).rows], note }, message: '', isRefused: false };
}

/** Asks what became of payments through Selcom. This sends no money, so it is retried after a lost connection. */
export async function askForStatus(token: string, ids: readonly string[]): Promise<PayResult> {
  const path = '/requests-approvals/awaiting-payment/check-status';
  const askedAt = Date.now();
  const reply = await fetchAuthedResourcePost(path, token, { ids }, { timeoutMs: PROVIDER_MS, onlyReads: true });
  const result = readPayResult(reply);
  await closeSettledPayments(recordsOf(result.rows.filter((row) => !isInFlight(row))), askedAt);
  persistPayResult(ids, reply);
  return result;
}

function recordsOf(requests: readonly PayAttempt[]) {
  return requests.map(({ id }) => obligationRecord({ kind: 'payment_request', id }));
}

/** Records a payment from an account or from suppliers' funds. */
export async function settleInBooks(
  token: string,
  items: readonly PaymentQueueItem[],
  request: SettlementRequest,
  title: string,
): Promise<Sent> {
  const sent = items.map((item, at) => ({ ...item, amount: request.items[at]?.amount ?? 0 }));
  const newKey = settlementKey(sent, request.payment_date);
  const outcome = await submitOnce(token, settlementSubmission(request, title, newKey));
  const fallback = 'Payment was not recorded.';
  if (outcome.status === 'unknown' || outcome.status === 'held') {
    // The list of unconfirmed payments already shows this one.
    const message = outcome.status === 'held' ? outcomeWords(outcome, fallback)[1] : '';
    return { result: null, message, isRefused: false };
  }
  if (outcome.status === 'refused' && outcome.error !== undefined) {
    return notSent(items, outcomeWords(outcome, fallback)[1]);
  }
  const result = readPayResult(outcome.answer);
  persistPayResult(
    items.map(({ id }) => id),
    outcome.answer,
  );
  const rows =
    result.rows.length > 0
      ? result.rows
      : readPayResult({ results: resultsWithSameOutcome(items, 'paid', 'Recorded') }).rows;
  return { result: { ...result, rows }, message: '', isRefused: false };
}

function notSent(items: readonly PaymentQueueItem[], message: string): Sent {
  const reply = { results: resultsWithSameOutcome(items, 'not_sent', message) };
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
export function settlementKey(items: readonly PaidItem[], date: string): string {
  const isInParts = items.some(({ paid, amount, outstanding }) => paid > 0 || amount !== outstanding);
  const parts = isInParts ? items.map(({ paid, amount }) => `-${paid}+${amount}`).join('') : '';
  const named = items.map(itemKey).join('-') + parts;
  return `settle-${date}-${named.length > MOST_KEY ? `${items.length}-${textDigest(named)}` : named}`;
}
