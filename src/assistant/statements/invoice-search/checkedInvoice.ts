import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import type { InvoiceNumberMatch, InvoiceNumberMatchKind } from '@/records/invoices/numbers/invoiceNumberMatch';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';

/** What a check tells of an invoice that it found. */
export type CheckedInvoice = {
  readonly id: string;
  readonly invoiceNumber: string;
  readonly registrationName: string;
  readonly matchKind: InvoiceNumberMatchKind;
  readonly paid: boolean;
  readonly unpaidTzs: number;
  /** Of an invoice in dollars, which may owe no shillings. */
  readonly unpaidUsd: number;
  readonly totalTzs?: number;
  readonly totalUsd?: number;
  readonly truck?: string;
};

const ID = fieldList('id', 'invoice_id');
const STATUS = fieldList('status', 'payment_status');
const UNPAID = fieldList('unpaid_amount', 'balance');
const TOTAL = fieldList('total_amount', 'amount');

const amountsOf = (row: JsonRecord) => ({
  unpaidTzs: Math.round(readableAmount(firstPresent(row, UNPAID))),
  unpaidUsd: Math.round(readableAmount(row.unpaid_amount_usd)),
  totalTzs: readableAmount(firstPresent(row, TOTAL)),
  totalUsd: readableAmount(row.total_amount_usd),
});

export function toMatchRow({ row, invoiceNumber, registrationName, matchKind }: InvoiceNumberMatch): CheckedInvoice {
  const amounts = amountsOf(row);
  const isPaid = fieldText(firstPresent(row, STATUS)).toLowerCase() === 'paid';
  return {
    id: firstPresentText(row, ID),
    invoiceNumber,
    registrationName,
    matchKind,
    paid: isPaid || (amounts.unpaidTzs <= 0 && amounts.unpaidUsd <= 0),
    ...amounts,
    truck: readTruckFromInvoiceRow(row) || undefined,
  };
}

interface StatedAmount {
  readonly amount?: number;
  readonly amountUsd?: number;
}

/** Customers count their VAT, too, and may name only what they still owe. */
const WITH_VAT = 1 + INVOICE_EXPORT_VAT_RATE;

function isAsMuch(stated: number, total: number, unpaid: number): boolean {
  return [total, total * WITH_VAT, unpaid, unpaid * WITH_VAT].some((amount) => Math.abs(stated - amount) < 1);
}

/** Is an invoice of the books written for the amount that somebody states? */
export function isWrittenFor(invoice: JsonRecord, { amount = 0, amountUsd = 0 }: StatedAmount): boolean {
  const { totalTzs, totalUsd, unpaidTzs, unpaidUsd } = amountsOf(invoice);
  return totalUsd > 0 ? isAsMuch(amountUsd, totalUsd, unpaidUsd) : isAsMuch(amount, totalTzs, unpaidTzs);
}

/** Half of it may be paid: whoever lists what is open means the rest. */
function bookedText(total: number, unpaid: number, currency: 'TZS' | 'USD'): string {
  const [whole, left] = [total, unpaid].map((amount) => formatMoneyWithCents(amount, currency));
  return unpaid > 0 && unpaid < total ? `${whole}, bado ${left}` : `${whole}`;
}

/** What the books have for an invoice of which somebody states another amount; null where they agree. */
export function otherAmountOf(
  { totalTzs = 0, totalUsd = 0, unpaidTzs, unpaidUsd }: CheckedInvoice,
  stated: StatedAmount,
): string | null {
  if (stated.amountUsd && totalUsd > 0) {
    return isAsMuch(stated.amountUsd, totalUsd, unpaidUsd) ? null : bookedText(totalUsd, unpaidUsd, 'USD');
  }
  const isOther = stated.amount && totalTzs > 0 && !isAsMuch(stated.amount, totalTzs, unpaidTzs);
  return isOther ? bookedText(totalTzs, unpaidTzs, 'TZS') : null;
}

export function balanceText({ unpaidTzs, unpaidUsd }: CheckedInvoice): string {
  return `salio ${unpaidUsd > 0 ? formatMoneyWhole(unpaidUsd, 'USD') : formatMoneyWhole(unpaidTzs)}`;
}

/** One of several with the same number. */
export function formatChoice(invoice: CheckedInvoice): string {
  const { invoiceNumber, registrationName, paid } = invoice;
  return `  – ${invoiceNumber} · ${registrationName || '—'} · ${paid ? 'paid' : balanceText(invoice)}`;
}

/** The only one with its number, beside the number that was asked for. */
export function formatPosted(asked: string, invoice: CheckedInvoice): string {
  const { invoiceNumber, registrationName, paid } = invoice;
  const name = registrationName && ` (${registrationName})`;
  return `• ${asked} → ${invoiceNumber}${name} — ${paid ? 'imekwisha malipo' : balanceText(invoice)}`;
}
