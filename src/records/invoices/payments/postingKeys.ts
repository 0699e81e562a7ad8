import { createStoredEntries } from '@/core/caches/storedEntries';

const KEY = /^[A-Za-z0-9._:-]{1,80}$/;

/**
 * One key for each invoice that is being paid. The server books only one payment per key. The key stays the same until
 * a payment is confirmed, even if the app is restarted.
 */
const keys = createStoredEntries('harbo.invoice-posting-keys.v1', (stored) =>
  typeof stored === 'string' && KEY.test(stored) ? stored : null,
);

/** The candidate if it's a valid key, otherwise a new key. */
export function stablePostingKey(candidate: string, invoiceId: string): string {
  const known = candidate.trim();
  if (KEY.test(known)) return known;
  const invoice = invoiceId.replace(/[^A-Za-z0-9]/g, '').slice(0, 24) || 'invoice';
  const random = Math.random().toString(36).slice(2, 8);
  return `pay.${invoice}.${Date.now().toString(36)}${random}`.slice(0, 80);
}

/** Call this just before you send the payment. */
export async function postingKeyForInvoice(invoiceId: string): Promise<string> {
  const id = invoiceId.trim();
  return id ? keys.change(id, (kept) => stablePostingKey(kept ?? '', id)) : stablePostingKey('', id);
}

/** Call this only after the server has booked the payment. The next one needs a new key. */
export async function releaseInvoicePostingKey(invoiceId: string): Promise<void> {
  await keys.change(invoiceId.trim(), () => null);
}
