import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { keepInvoiceCurrencyAmount } from '@/records/invoices/invoiceMoney';
import { readInvoiceDate, readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';

export interface UnpaidInvoice {
  readonly number: string;
  readonly party: string;
  /** Invoice date; empty if the record has none. */
  readonly day: string;
  /** Unpaid amount in the invoice's own currency. The amount in the other currency is 0. */
  readonly tzs: number;
  readonly usd: number;
  /** Unpaid amount in shillings, also for dollar invoices. 0 if the server doesn't give it. */
  readonly worthTzs: number;
}

function whole(amount: unknown): number {
  return Math.max(0, Math.round(amountOrZero(amount)));
}

export function readUnpaidInvoices(invoices: readonly JsonRecord[]): readonly UnpaidInvoice[] {
  return invoices.flatMap((invoice) => {
    const [tzs, usd] = [whole(invoice.unpaid_amount), whole(invoice.unpaid_amount_usd)];
    if (tzs === 0 && usd === 0 && fieldText(invoice.status).toLowerCase() !== 'unpaid') return [];
    return {
      number: readInvoiceNumber(invoice) || 'Invoice',
      party: readInvoiceParty(invoice) || 'Bila jina',
      day: readInvoiceDate(invoice).slice(0, 10),
      ...keepInvoiceCurrencyAmount(invoice, { tzs, usd }),
      worthTzs: tzs,
    };
  });
}

export interface PartyDebt {
  readonly name: string;
  readonly count: number;
  readonly tzs: number;
  readonly usd: number;
  readonly worthTzs: number;
  /** Date of the oldest invoice; empty if none has a date. */
  readonly oldest: string;
}

/** Sums unpaid invoices by customer, the largest debt first. */
export function groupUnpaidInvoicesByParty(invoices: readonly UnpaidInvoice[]): readonly PartyDebt[] {
  const parties = new Map<string, PartyDebt>();
  for (const { party, day, tzs, usd, worthTzs } of invoices) {
    const key = party.toLowerCase();
    const none = { name: party, count: 0, tzs: 0, usd: 0, worthTzs: 0, oldest: '' };
    const { name, count, oldest, ...owed } = parties.get(key) ?? none;
    parties.set(key, {
      name,
      count: count + 1,
      tzs: owed.tzs + tzs,
      usd: owed.usd + usd,
      worthTzs: owed.worthTzs + worthTzs,
      oldest: oldestDay(oldest, day),
    });
  }
  return [...parties.values()].sort((a, b) => b.worthTzs - a.worthTzs || b.usd - a.usd);
}

/** Returns the earlier date, or the only one if the other is empty. */
export function oldestDay(a: string, b: string): string {
  if (!a || !b) return a || b;
  return a < b ? a : b;
}
