import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import type { InvoiceNumberMatch, InvoiceNumberMatchKind } from '@/records/invoices/numbers/invoiceNumberMatch';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';

export type CheckedInvoice = {
  readonly id: string;
  readonly invoiceNumber: string;
  readonly registrationName: string;
  readonly matchKind: InvoiceNumberMatchKind;
  readonly paid: boolean;
  readonly unpaidTzs: number;
  /** An invoice in dollars may have an `unpaidTzs` of 0. */
  readonly unpaidUsd: number;
  readonly totalTzs?: number;
  readonly totalUsd?: number;
  readonly truck?: string;
};

const ID = fieldList('id', 'invoice_id');
const STATUS = fieldList('status', 'payment_status');
const UNPAID = fieldList('unpaid_amount', 'balance');
const TOTAL = fieldList('total_amount', 'amount');

export function toMatchRow({ row, invoiceNumber, registrationName, matchKind }: InvoiceNumberMatch): CheckedInvoice {
  const unpaidTzs = Math.round(amountOrZero(firstPresent(row, UNPAID)));
  const unpaidUsd = Math.round(amountOrZero(row.unpaid_amount_usd));
  const isPaid = fieldText(firstPresent(row, STATUS)).toLowerCase() === 'paid';
  return {
    id: firstPresentText(row, ID),
    invoiceNumber,
    registrationName,
    matchKind,
    paid: isPaid || (unpaidTzs <= 0 && unpaidUsd <= 0),
    unpaidTzs,
    unpaidUsd,
    totalTzs: amountOrZero(firstPresent(row, TOTAL)),
    totalUsd: amountOrZero(row.total_amount_usd),
    truck: readTruckFromInvoiceRow(row) || undefined,
  };
}

/** Customers may state amounts with VAT, or only what they still owe. */
const WITH_VAT = 1 + INVOICE_EXPORT_VAT_RATE;

function isAsMuch(stated: number, total: number, unpaid: number): boolean {
  return [total, total * WITH_VAT, unpaid, unpaid * WITH_VAT].some((amount) => Math.abs(stated - amount) < 1);
}

/** The customer's list may have only what is left to pay. */
function bookedText(total: number, unpaid: number, currency: 'TZS' | 'USD'): string {
  const [whole, left] = [total, unpaid].map((amount) => formatMoneyWithCents(amount, currency));
  return unpaid > 0 && unpaid < total ? `${whole}, bado ${left}` : `${whole}`;
}

/** The amount in the books, if the customer states another one. */
export function formatDifferentBookedAmount(
  { totalTzs = 0, totalUsd = 0, unpaidTzs, unpaidUsd }: CheckedInvoice,
  stated: { readonly amount?: number; readonly amountUsd?: number },
): string | null {
  if (stated.amountUsd && totalUsd > 0) {
    return isAsMuch(stated.amountUsd, totalUsd, unpaidUsd) ? null : bookedText(totalUsd, unpaidUsd, 'USD');
  }
  const isOther = stated.amount && totalTzs > 0 && !isAsMuch(stated.amount, totalTzs, unpaidTzs);
  return isOther ? bookedText(totalTzs, unpaidTzs, 'TZS') : null;
}

export function formatInvoiceBalance({ unpaidTzs, unpaidUsd }: CheckedInvoice): string {
  return `salio ${unpaidUsd > 0 ? formatMoneyWhole(unpaidUsd, 'USD') : formatMoneyWhole(unpaidTzs)}`;
}

/** One of several invoices with the same number. */
export function formatInvoiceChoice(invoice: CheckedInvoice): string {
  const { invoiceNumber, registrationName, paid } = invoice;
  return `  – ${invoiceNumber} · ${registrationName || '—'} · ${paid ? 'paid' : formatInvoiceBalance(invoice)}`;
}

/** The only invoice that was found for the number in `asked`. */
export function formatPostedInvoice(asked: string, invoice: CheckedInvoice): string {
  const { invoiceNumber, registrationName, paid } = invoice;
  const name = registrationName && ` (${registrationName})`;
  return `• ${asked} → ${invoiceNumber}${name} — ${paid ? 'imekwisha malipo' : formatInvoiceBalance(invoice)}`;
}
