/*
 * Reads currency, exchange rate, unpaid amount and total from an invoice row and turns them into
 * text. The numeric path fills in whichever currency is missing with the exchange rate, and the
 * "baki" text is built from that pair. The single-currency texts don't convert: they take the
 * first present field from a list chosen by the invoice's currency. The functions share no state
 * and leave the row as it is.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresent, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { inferUsdToTshRateFromAmounts, invoiceUsdAutoRate } from '@/core/money/exchange';
import { formatDeviceNumber, formatMoneyWhole } from '@/core/money/moneyText';

export type InvoiceCurrency = 'tzs' | 'usd';

/** One amount in shillings and in dollars. */
export interface DualAmount {
  readonly tzs: number;
  readonly usd: number;
}

/**
 * Tried in this order; the first one that invoiceUsdAutoRate accepts wins.
 */
const RATE_FIELDS = ['exchange_rate', 'exchange_rate_tzs_per_usd', 'fx_tzs_per_usd', 'invoice_rate', 'rate'] as const;

/** The same amount in shillings and in dollars. Dividing them gives the exchange rate. */
const AMOUNT_PAIRS = [
  ['unpaid_amount', 'unpaid_amount_usd'],
  ['total_amount', 'total_amount_usd'],
  ['paid_amount', 'paid_amount_usd'],
] as const;

/**
 * Each list starts with the currency's own field; the other currency's field is the fallback.
 */
const UNPAID: Readonly<Record<InvoiceCurrency, FieldList>> = {
  tzs: fieldList('unpaid_amount', 'unpaid_amount_usd'),
  usd: fieldList('unpaid_amount_usd', 'unpaid_amount'),
};
const TOTAL: Readonly<Record<InvoiceCurrency, FieldList>> = {
  tzs: fieldList('total_amount', 'amount'),
  usd: fieldList('total_amount_usd', 'amount_usd', 'total_amount'),
};

export function readInvoiceRowCurrency(invoice: JsonRecord): InvoiceCurrency {
  // Any other type counts as shillings, including a missing one.
  return fieldText(invoice.invoice_type).toLowerCase() === 'usd' ? 'usd' : 'tzs';
}

/** The invoice's exchange rate, either stated or calculated from its amounts. */
export function readInvoiceRowFxTzsPerUsd(invoice: JsonRecord): number | null {
  // The row's own fields are used up first, including the rate calculated from its amount pairs.
  // The nested invoice is asked only if all of that gives null.
  const nested = nestedRecord(invoice, 'invoice');
  return rateOf(invoice) ?? (nested && rateOf(nested));
}

function rateOf(invoice: JsonRecord): number | null {
  // A stated rate wins over a calculated one, which can be slightly off when the stored amounts
  // are rounded.
  for (const field of RATE_FIELDS) {
    const rate = invoiceUsdAutoRate(amountValue(invoice[field]));
    if (rate !== null) return rate;
  }
  for (const [tzsField, usdField] of AMOUNT_PAIRS) {
    const rate = inferUsdToTshRateFromAmounts(invoice[tzsField], invoice[usdField]);
    if (rate !== null) return rate;
  }
  return null;
}

function positiveAmount(value: unknown): number {
  const amount = amountValue(value);
  // Unreadable, infinite and negative amounts become 0, so callers can test for a known amount
  // with "> 0".
  return Number.isFinite(amount) && amount > 0 ? amount : 0;
}

/** The unpaid amount in both currencies, if the exchange rate is known. */
export function readInvoiceRowUnpaidNumbers(invoice: JsonRecord): DualAmount {
  const tzs = positiveAmount(invoice.unpaid_amount);
  const usd = positiveAmount(invoice.unpaid_amount_usd);
  // A rate is needed only when exactly one amount is known. Two stored amounts stay as they are,
  // and with none there is nothing to convert.
  const rate = tzs > 0 !== usd > 0 ? readInvoiceRowFxTzsPerUsd(invoice) : null;
  if (rate === null) return { tzs, usd };
  // For example, USD 1,500 at a rate of 2,500 becomes TZS 3,750,000. The known amount is returned
  // unrounded.
  return usd > 0 ? { tzs: Math.round(usd * rate), usd } : { tzs, usd: Math.round(tzs / rate) };
}

/** The unpaid amount in the invoice's own currency. */
export function readInvoiceRowUnpaid(invoice: JsonRecord): string {
  return shownAmount(firstPresent(invoice, UNPAID[readInvoiceRowCurrency(invoice)]));
}

export function readInvoiceRowTotal(invoice: JsonRecord): string {
  return shownAmount(firstPresent(invoice, TOTAL[readInvoiceRowCurrency(invoice)]));
}

function shownAmount(value: unknown): string {
  const amount = amountValue(value);
  // Text that is no number is shown unchanged; an empty field is shown as "0".
  return Number.isFinite(amount) ? formatDeviceNumber(amount) : fieldText(value) || '0';
}

/** Such as "baki TZS 3,750,000 · USD 1,500" ("baki" means balance). */
export function formatInvoiceUnpaidDual(invoice: JsonRecord): string {
  return `baki ${formatInvoiceDualBalancePair(readInvoiceRowUnpaidNumbers(invoice))}`;
}

export function formatInvoiceDualBalancePair({ tzs, usd }: DualAmount): string {
  // A currency without a positive amount is left out, and "0" stands for neither.
  return joinFilled([tzs > 0 && formatMoneyWhole(tzs, 'TZS'), usd > 0 && formatMoneyWhole(usd, 'USD')], ' · ') || '0';
}
