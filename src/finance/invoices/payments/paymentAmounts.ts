import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { type InvoicePaymentFx, invoicePaymentFxFromInvoiceRow } from '@/records/invoices/payments/invoicePayments';
import { hasInvoiceTransactionData, readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

/** The currencies in which the window asks for an amount. */
export type PaymentAmountCurrency = 'tzs' | 'usd' | 'both';

/** What the payment window needs to know about the invoice. */
export interface InvoicePaymentContext {
  readonly currencyMode: PaymentAmountCurrency;
  /** The invoice's amounts, from which the rate is calculated. Null if one is missing. */
  readonly rateBasis: DualAmount | null;
  /** TZS for 1 USD. */
  readonly rate: number | null;
  /** The amounts when the window opened: the unpaid balance, or those of the edited payment, with cents. */
  readonly opened: DualAmount;
  readonly isCorrection: boolean;
}

const PAID = fieldList('paid_amount', 'paid_amount_usd');
const UNPAID = fieldList('unpaid_amount', 'unpaid_amount_usd');

/**
 * The amount that can still be paid: the balance, or the full total if the server sends no balance and nothing was
 * paid. 0 for a paid invoice.
 */
export function payableAmounts(invoice: JsonRecord): DualAmount {
  const unpaid = pairOf(invoice.unpaid_amount, invoice.unpaid_amount_usd);
  if (unpaid.tzs > 0 || unpaid.usd > 0) return unpaid;
  const paid = pairOf(invoice.paid_amount, invoice.paid_amount_usd);
  const isPaidInPart = paid.tzs > 0 || paid.usd > 0 || readInvoiceTransactions(invoice).length > 0;
  const wasNeverPaid = !isPaidInPart && (isSaid(invoice, PAID) || hasInvoiceTransactionData(invoice));
  return wasNeverPaid ? pairOf(invoice.total_amount, invoice.total_amount_usd) : { tzs: 0, usd: 0 };
}

/** True if the row doesn't show the unpaid amount or the exchange rate, so that the invoice has to be loaded. */
export function needsFullInvoice(invoice: JsonRecord): boolean {
  const { tzs, usd } = payableAmounts(invoice);
  if (tzs === 0 && usd === 0) return !isSaid(invoice, PAID) || !isSaid(invoice, UNPAID);
  return isInvoiceRateMissing(invoice, usd);
}

/** True if the payment has a USD amount but the invoice has no exchange rate. */
export function isInvoiceRateMissing(invoice: JsonRecord, usd: number): boolean {
  const isInDollars = invoiceType(invoice) === 'usd' || usd > 0;
  return isInDollars && invoicePaymentFxFromInvoiceRow(invoice).rate === null;
}

export function buildInvoicePaymentContext(
  invoice: JsonRecord,
  opened: DualAmount,
  isCorrection = false,
): InvoicePaymentContext {
  const fx: InvoicePaymentFx = invoicePaymentFxFromInvoiceRow(invoice);
  const hasBoth = fx.tzs > 0 && fx.usd > 0;
  const type = invoiceType(invoice);
  const byAmounts = opened.usd <= 0 ? 'tzs' : opened.tzs <= 0 ? 'usd' : 'both';
  return {
    currencyMode: type === 'tzs' || type === 'usd' ? type : byAmounts,
    rateBasis: hasBoth ? { tzs: fx.tzs, usd: fx.usd } : null,
    rate: fx.rate,
    opened,
    isCorrection,
  };
}

export interface TypedPaymentAmounts {
  readonly amount_paid: string;
  readonly amount_paid_usd: string;
}

export function formatInitialAmounts({
  opened: { tzs, usd },
  rate,
  isCorrection,
}: InvoicePaymentContext): TypedPaymentAmounts {
  const inShillings = tzs > 0 || isCorrection ? tzs : Math.round(usd * (rate ?? 0));
  return { amount_paid: formatWhole(inShillings), amount_paid_usd: formatWhole(usd) };
}

/** An amount in both currencies, as typed in two fields. */
export type DualAmountText = Readonly<Record<keyof DualAmount, string>>;

/** Changes one of the two amounts and calculates the other, if there is a rate. */
export function updateDualAmountText(
  texts: DualAmountText,
  currency: keyof DualAmount,
  text: string,
  rate: number | null,
): DualAmountText {
  const typed = { ...texts, [currency]: text };
  if (rate === null) return typed;
  const amount = parseWholeAmountInput(text);
  const inOther = (value: number) => (amount > 0 ? formatWhole(value) : '');
  return currency === 'usd' ? { ...typed, tzs: inOther(amount * rate) } : { ...typed, usd: inOther(amount / rate) };
}

/** The amounts to send, or NaN if a text isn't a number. An edited payment keeps the cents of unchanged amounts. */
export function parseAmountsToPay(typed: TypedPaymentAmounts, basis: InvoicePaymentContext): DualAmount {
  const { currencyMode, opened, isCorrection } = basis;
  const untouched = formatInitialAmounts(basis);
  const amountOf = (field: keyof TypedPaymentAmounts, booked: number) =>
    isCorrection && typed[field] === untouched[field] ? booked : parseWholeAmountInput(typed[field]);
  const tzs = amountOf('amount_paid', opened.tzs);
  const isInShillings = currencyMode === 'tzs';
  return {
    tzs,
    usd: isInShillings ? calculateProportionalUsd(tzs, opened, isCorrection) : amountOf('amount_paid_usd', opened.usd),
  };
}

/** If the user types only TZS, the hidden USD amount is reduced in proportion. */
export function calculateProportionalUsd(tzs: number, opened: DualAmount, isCorrection = false): number {
  if (opened.usd <= 0 || opened.tzs <= 0 || tzs === opened.tzs) return opened.usd;
  const share = Math.round((opened.usd * tzs) / opened.tzs);
  return isCorrection ? share : Math.min(opened.usd, share);
}

export function validatePaymentAmounts({ tzs, usd }: DualAmount): string | null {
  if (!(tzs >= 0 && usd >= 0 && Number.isFinite(tzs + usd))) return 'Enter valid amounts.';
  return tzs < 1 && usd < 1 ? 'Enter at least 1 TZS or 1 USD.' : null;
}

export function invoiceRateMessage({ rateBasis, rate }: InvoicePaymentContext): string {
  if (rateBasis) {
    const { tzs, usd } = rateBasis;
    return `Rate from invoice: 1 USD = ${formatWhole(tzs / usd)} TZS (invoice TZS ${formatWhole(tzs)} ÷ USD ${formatWhole(usd)}).`;
  }
  return rate === null
    ? 'Invoice TZS and USD amounts needed to calculate rate.'
    : `Rate from invoice: 1 USD = ${formatWhole(rate)} TZS.`;
}

function invoiceType(invoice: JsonRecord): string {
  return fieldText(invoice.invoice_type).toLowerCase();
}

function isSaid(invoice: JsonRecord, fields: typeof PAID): boolean {
  return fieldText(firstPresent(invoice, fields)) !== '';
}

function pairOf(tzs: unknown, usd: unknown): DualAmount {
  return { tzs: Math.max(0, parseMoneyDigitsOnly(tzs)), usd: Math.max(0, parseMoneyDigitsOnly(usd)) };
}
