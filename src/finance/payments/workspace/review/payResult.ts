import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { tabSessionStore } from '@/platform/tabSessionStore';

import { type PayAttempt, readPayAttempts } from '@/records/payouts/payAttempt';

import type { PaymentQueueItem } from '../../queue/queueItem';

/** What became of a payment, for each thing that was to be paid. */
export interface PayResult {
  readonly rows: readonly PayAttempt[];
  readonly note: string;
}

/** The web build's last result: a reload of the page shows it again. */
const STORED = 'ceo-selcom-pay-result-v1';

export function readPayResult(reply: unknown): PayResult {
  return { rows: readPayAttempts(reply), note: isJsonRecord(reply) ? fieldText(reply.note) : '' };
}

/** Stands for the attempts that no reply tells: every item has the same outcome. */
export function sameForAll(
  items: readonly Pick<PaymentQueueItem, 'id' | 'payee'>[],
  outcome: 'not_sent' | 'pending' | 'paid',
  message: string,
): readonly JsonRecord[] {
  return items.map(({ id, payee }) => ({ id, payee, [outcome]: true, message }));
}

/** The result that an earlier attempt had, or null when there was none. */
export function resultFromAttempt({ id, payee, lastAttempt }: PaymentQueueItem): PayResult | null {
  if (!lastAttempt) return null;
  return { rows: [{ ...lastAttempt, id, payee: lastAttempt.payee || payee }], note: lastAttempt.message };
}

/** One payee may have many orders: each row says which one it is about. */
export function withReferences(result: PayResult, items: readonly PaymentQueueItem[]): PayResult {
  if (items.length < 2) return result;
  const references = new Map(items.map(({ id, reference }) => [id, reference]));
  const rows = result.rows.map((row) => ({ ...row, payee: joinFilled([row.payee, references.get(row.id)], ' ') }));
  return { ...result, rows };
}

export function persistPayResult(ids: readonly string[], reply: unknown): void {
  try {
    tabSessionStore()?.set(STORED, JSON.stringify({ ids: [...ids].sort(), result: reply }));
  } catch {
    // Without it, a reload shows what the server says of the queue.
  }
}

/** The stored result of exactly these, or null. */
export function readPersistedPayResult(ids: readonly string[]): PayResult | null {
  if (ids.length === 0) return null;
  try {
    const stored = parseJsonRecord(tabSessionStore()?.get(STORED));
    const isSame = JSON.stringify(stored?.ids) === JSON.stringify([...ids].sort());
    return isSame && isJsonRecord(stored?.result) ? readPayResult(stored.result) : null;
  } catch {
    return null;
  }
}
