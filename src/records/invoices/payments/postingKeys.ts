import { createKeptEntries } from '@/core/caches/keptEntries';

const KEY = /^[A-Za-z0-9._:-]{1,80}$/;

/**
 * One key for each invoice that is being paid, the same until a payment of it is confirmed, also after a restart:
 * the server books a payment once, however often it arrives under its key.
 */
const keys = createKeptEntries('harbo.invoice-posting-keys.v1', (stored) =>
  typeof stored === 'string' && KEY.test(stored) ? stored : null,
);

/** The candidate if it can serve as a key, else a new one. */
export function stablePostingKey(candidate: string, invoiceId: string): string {
  const known = candidate.trim();
  if (KEY.test(known)) return known;
  const invoice = invoiceId.replace(/[^A-Za-z0-9]/g, '').slice(0, 24) || 'invoice';
  const random = Math.random().toString(36).slice(2, 8);
  return `pay.${invoice}.${Date.now().toString(36)}${random}`.slice(0, 80);
}

/** Ask for it just before the payment is sent. */
export async function postingKeyForInvoice(invoiceId: string): Promise<string> {
  const id = invoiceId.trim();
  return id ? keys.change(id, (kept) => stablePostingKey(kept ?? '', id)) : stablePostingKey('', id);
}

/** Only once the server has booked the payment: the next one is another. */
export async function releaseInvoicePostingKey(invoiceId: string): Promise<void> {
  await keys.change(invoiceId.trim(), () => null);
}
