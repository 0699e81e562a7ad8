import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { getTabSessionStore } from '@/platform/tabSessionStore';

import { type PayAttempt, readPayAttempts } from '@/records/payouts/payAttempt';

import type { PaymentQueueItem } from '../../queue/queueItem';

export interface PayResult {
  readonly rows: readonly PayAttempt[];
  readonly note: string;
}

/** Stores the last result in the browser, to show it again after a reload of the page. */
const STORED = 'ceo-selcom-pay-result-v1';

export function readPayResult(reply: unknown): PayResult {
  return { rows: readPayAttempts(reply), note: isJsonRecord(reply) ? fieldText(reply.note) : '' };
}

/** Creates results for items that are missing in the server's reply. All get the same outcome. */
export function buildResultsWithOutcome(
  items: readonly Pick<PaymentQueueItem, 'id' | 'payee'>[],
  outcome: 'not_sent' | 'pending' | 'paid',
  message: string,
): readonly JsonRecord[] {
  return items.map(({ id, payee }) => ({ id, payee, [outcome]: true, message }));
}

/** The result of the item's last payment attempt. Null if there was none. */
export function resultFromAttempt({ id, payee, lastAttempt }: PaymentQueueItem): PayResult | null {
  if (!lastAttempt) return null;
  return { rows: [{ ...lastAttempt, id, payee: lastAttempt.payee || payee }], note: lastAttempt.message };
}

/** One payee may have many orders, so each row also gets the order's number. */
export function withOrderReferences(result: PayResult, items: readonly PaymentQueueItem[]): PayResult {
  if (items.length < 2) return result;
  const references = new Map(items.map(({ id, reference }) => [id, reference]));
  const rows = result.rows.map((row) => ({ ...row, payee: joinFilled([row.payee, references.get(row.id)], ' ') }));
  return { ...result, rows };
}

export function persistPayResult(ids: readonly string[], reply: unknown): void {
  try {
    getTabSessionStore()?.set(STORED, JSON.stringify({ ids: [...ids].sort(), result: reply }));
  } catch {
    // If saving fails, a reloaded page shows what the server knows.
  }
}

/** The stored result, if it is about exactly these items. */
export function readPersistedPayResult(ids: readonly string[]): PayResult | null {
  if (ids.length === 0) return null;
  try {
    const stored = parseJsonRecord(getTabSessionStore()?.get(STORED));
    const isSame = JSON.stringify(stored?.ids) === JSON.stringify([...ids].sort());
    return isSame && isJsonRecord(stored?.result) ? readPayResult(stored.result) : null;
  } catch {
    return null;
  }
}
