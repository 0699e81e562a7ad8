import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { inOwnCurrency } from '@/records/invoices/invoiceMoney';
import { readInvoiceDate, readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';

/** An invoice that somebody still owes, as the answers sum and list it. */
export interface UnpaidInvoice {
  readonly number: string;
  readonly party: string;
  /** Its day; empty when the record has none. */
  readonly day: string;
  /** Of the two, only its own currency. */
  readonly tzs: number;
  readonly usd: number;
  /** Also of dollars, as far as the record has them. */
  readonly worthTzs: number;
}

function whole(amount: unknown): number {
  return Math.max(0, Math.round(readableAmount(amount)));
}

/** Of any list of invoices, those that aren't paid. */
export function readUnpaidInvoices(invoices: readonly JsonRecord[]): readonly UnpaidInvoice[] {
  return invoices.flatMap((invoice) => {
    const [tzs, usd] = [whole(invoice.unpaid_amount), whole(invoice.unpaid_amount_usd)];
    if (tzs === 0 && usd === 0 && fieldText(invoice.status).toLowerCase() !== 'unpaid') return [];
    return {
      number: readInvoiceNumber(invoice) || 'Invoice',
      party: readInvoiceParty(invoice) || 'Bila jina',
      day: readInvoiceDate(invoice).slice(0, 10),
      ...inOwnCurrency(invoice, { tzs, usd }),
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
  /** The day of the oldest invoice that has one. */
  readonly oldest: string;
}

/** Who owes the most stands first. */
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

/** A missing day is older than none. */
export function oldestDay(a: string, b: string): string {
  if (!a || !b) return a || b;
  return a < b ? a : b;
}
