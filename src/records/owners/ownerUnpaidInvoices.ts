/*
 * Finds the unpaid invoices in answers of different shapes and works out their amounts. Each place
 * where a list may be is read, and the longest list wins as a whole; lists are never merged. For a
 * single invoice, missing totals or unpaid amounts are derived separately for shillings and for
 * dollars.
 */
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import { createInvoiceFactReader } from '../invoices/invoice';
import { readInvoiceTruckNumber } from '../invoices/invoiceParties';
import { asInvoiceRows, pickNumber } from './reportFields';

/** An unpaid customer invoice for one of the owner's trucks, as the server sends it. */
export type OwnerUnpaidInvoice = JsonRecord;

export interface UnpaidInvoiceAmounts {
  readonly totalTzs: number;
  readonly unpaidTzs: number;
  readonly paidTzs: number;
  readonly totalUsd: number;
  readonly unpaidUsd: number;
}

const LISTS = ['owner_unpaid_invoices', 'unpaid_invoices', 'unpaidInvoices'];
const readCustomer = createInvoiceFactReader('customer', 'customer', 'customer.customer_name', 'customer.name');

/** The longest list of unpaid invoices in these answers. The others are parts of it. */
export function collectOwnerUnpaidInvoicesFromPayload(...payloads: readonly unknown[]): readonly OwnerUnpaidInvoice[] {
  return pickBestUnpaidInvoiceLists(...payloads.flatMap(unpaidInvoiceLists));
}

/**
 * Gives one candidate for each possible name, in the payload and in its `data` if that's a record.
 * A payload that isn't a record is read as a list itself. The general name `invoices` is looked up
 * only at the top.
 */
function unpaidInvoiceLists(payload: unknown): readonly (readonly OwnerUnpaidInvoice[])[] {
  if (!isJsonRecord(payload)) return [readRecords(payload)];
  const { data } = payload;
  const inner = isJsonRecord(data) ? LISTS.map((name) => asInvoiceRows(data[name])) : [];
  return [...[...LISTS, 'invoices'].map((name) => asInvoiceRows(payload[name])), ...inner];
}

export function pickBestUnpaidInvoiceLists(
  ...lists: readonly (readonly OwnerUnpaidInvoice[] | null | undefined)[]
): readonly OwnerUnpaidInvoice[] {
  // The comparison is strict, so the first of several equally long lists wins. Null and undefined
  // are skipped, and without any list the result is empty.
  return lists.reduce<readonly OwnerUnpaidInvoice[]>(
    (best, list) => (list && list.length > best.length ? list : best),
    [],
  );
}

/**
 * Completes the two currencies apart from each other, so that a gap in one is never filled from
 * the other.
 */
export function ownerUnpaidInvoiceLineAmounts(invoice: OwnerUnpaidInvoice): UnpaidInvoiceAmounts {
  const tzs = wholeAmounts(
    pickNumber(invoice, ['total_amount', 'invoice_amount', 'total_amount_tzs']),
    pickNumber(invoice, ['unpaid_amount']),
    pickNumber(invoice, ['paid_amount']),
  );
  const usd = wholeAmounts(
    pickNumber(invoice, ['total_amount_usd', 'invoice_amount_usd']),
    pickNumber(invoice, ['unpaid_amount_usd']),
    pickNumber(invoice, ['paid_amount_usd']),
  );
  return {
    totalTzs: tzs.total,
    unpaidTzs: tzs.unpaid,
    paidTzs: tzs.paid,
    totalUsd: usd.total,
    unpaidUsd: usd.unpaid,
  };
}

/** The invoice's amounts in shillings, or in dollars if it has nothing else. */
export function readOwnerInvoiceAmounts(invoice: OwnerUnpaidInvoice) {
  const { totalTzs, paidTzs, unpaidTzs, totalUsd, unpaidUsd } = ownerUnpaidInvoiceLineAmounts(invoice);
  // The paid dollars are derived from the rest: a total of 500 with 200 unpaid gives 300. A
  // shilling total above 0 always comes first, even if there are dollars too.
  return totalTzs <= 0 && totalUsd > 0
    ? { currency: 'USD', total: totalUsd, paid: totalUsd - unpaidUsd, unpaid: unpaidUsd }
    : { currency: 'TZS', total: totalTzs, paid: paidTzs, unpaid: unpaidTzs };
}

/** Servers may leave out the total or the unpaid amount. Each can be calculated from the others. */
function wholeAmounts(stated: number, open: number, paid: number) {
  // With no stated total, 300 open and 200 paid make 500.
  const total = stated <= 0 && (open > 0 || paid > 0) ? open + paid : stated;
  // A total of 1000 with 400 paid and nothing stated as open leaves 600. If 1200 was paid, 0 is
  // left, not −200.
  return { total, paid, unpaid: open <= 0 && total > 0 ? Math.max(0, total - paid) : open };
}

/**
 * `unpaidByTruckKey` recognizes invoices without a truck by this dash, so the two have to change
 * together.
 */
export function invoiceTruckDisplay(invoice: OwnerUnpaidInvoice): string {
  return readInvoiceTruckNumber(invoice) || '—';
}

export function invoiceCustomerDisplay(invoice: OwnerUnpaidInvoice): string {
  return readCustomer(invoice) || '—';
}
