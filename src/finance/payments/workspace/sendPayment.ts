import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, isRefusedSubmission } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';

import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import type { SettlementRequest } from '../settlement/settlementRequest';
import { forgetSend, hearOutcomes, NO_CLEAR_ANSWER, noteSend } from './openSends';
import { type PayResult, persistPayResult, readPayResult, sameForAll } from './payResult';

const MAYBE_EARLIER =
  'An earlier try had no answer, and only one of the two was recorded. The queue shows what is still outstanding.';
/** How long the provider may take. */
export const PROVIDER_MS = 90_000;

export interface Sent {
  readonly result: PayResult;
  /** Why it was refused, or what else the user must know; may be empty. */
  readonly message: string;
  readonly isRefused: boolean;
}

/**
 * Sends approved requests through Selcom, once: without a key, no lost connection repeats it. A request whose outcome
 * nobody has named counts as pending until the server does.
 */
export async function sendThroughSelcom(token: string, items: readonly PaymentQueueItem[]): Promise<Sent> {
  const ids = items.map(({ id }) => id);
  noteSend(items);
  try {
    const reply = await mutateAuthedResource(
      'POST',
      '/requests-approvals/awaiting-payment/execute',
      token,
      { ids, confirm_send: true },
      { timeoutMs: PROVIDER_MS },
    );
    const { rows, note } = readPayResult(reply);
    // One that was passed over may be under way from an earlier try: its status says so.
    hearOutcomes(rows.filter((row) => row.result !== 'skipped'));
    const unnamed = items.filter(({ id }) => !rows.some((row) => row.id === id));
    persistPayResult(ids, reply);
    const pending = readPayResult({ results: sameForAll(unnamed, 'pending', NO_CLEAR_ANSWER) }).rows;
    return { result: { rows: [...rows, ...pending], note }, message: '', isRefused: false };
  } catch (failure) {
    const isRefused = isClearRefusal(failure);
    if (isRefused) forgetSend(ids);
    const message = isRefused
      ? parseApiError(failure, 'Not sent. Approved unpaid requests were retained.')
      : NO_CLEAR_ANSWER;
    const reply = { results: sameForAll(items, isRefused ? 'not_sent' : 'pending', message) };
    persistPayResult(ids, reply);
    return { result: readPayResult(reply), message: isRefused ? message : '', isRefused };
  }
}

/** Asks what became of requests that were sent. It sends no money, so a lost answer is asked for again. */
export async function askForStatus(token: string, ids: readonly string[]): Promise<PayResult> {
  const path = '/requests-approvals/awaiting-payment/check-status';
  const reply = await fetchAuthedResourcePost(path, token, { ids }, { timeoutMs: PROVIDER_MS, onlyReads: true });
  const result = readPayResult(reply);
  hearOutcomes(result.rows);
  persistPayResult(ids, reply);
  return result;
}

interface OpenTry {
  readonly key: string;
  readonly request: SettlementRequest;
}

/** The settlements that nobody knows the end of, by what they were to pay. */
const openTries = new Map<string, OpenTry>();

/**
 * Books a settlement. Null when no clear answer came: what is owed must be read before anyone goes on. The next try
 * for the same items has the same key then, also with another date or amount.
 */
export async function settleInBooks(
  token: string,
  items: readonly PaymentQueueItem[],
  request: SettlementRequest,
): Promise<Sent | null> {
  const ids = items.map(({ id }) => id);
  const subject = items.map((item) => `${itemKey(item)} ${item.paid}`).join();
  const key = openTries.get(subject)?.key ?? settlementKey(items, request.payment_date);
  const earlier = [...openTries.values()].find((open) => open.key === key);
  openTries.set(subject, earlier ?? { key, request });
  try {
    const options = { idempotencyKey: key, sentOnce: true, max429Retries: 0 };
    const reply = await mutateAuthedResource('POST', '/payments/selcom/settlement/execute', token, request, options);
    forgetTries(key);
    const result = readPayResult(reply);
    if (result.rows.length === 0) return null;
    persistPayResult(ids, reply);
    const isOther = earlier !== undefined && !isSameData(earlier.request, request);
    return { result, message: isOther ? MAYBE_EARLIER : '', isRefused: false };
  } catch (failure) {
    if (!isClearRefusal(failure)) return null;
    if (!earlier || isRefusedSubmission(failure)) forgetTries(key);
    // It may be refused because the earlier try was booked after all.
    if (earlier) return null;
    const message = parseApiError(failure, 'Payment was not recorded.');
    const reply = { results: sameForAll(items, 'not_sent', message) };
    persistPayResult(ids, reply);
    return { result: readPayResult(reply), message, isRefused: true };
  }
}

function forgetTries(key: string): void {
  for (const [subject, open] of openTries) if (open.key === key) openTries.delete(subject);
}

/** The same payment has the same key, also after a reload. A further part of an item has another one. */
export function settlementKey(items: readonly Pick<PaymentQueueItem, 'id' | 'paid'>[], date: string): string {
  const ids = items.map(({ id }) => id).join('-');
  const paid = items.some((item) => item.paid > 0) ? `-${items.map((item) => item.paid).join('-')}` : '';
  return `settle-${date}-${ids.slice(0, 24)}${paid}`;
}
