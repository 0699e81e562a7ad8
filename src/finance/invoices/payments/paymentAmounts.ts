import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { type InvoicePaymentFx, invoicePaymentFxFromInvoiceRow } from '@/records/invoices/payments/invoicePayments';
import { knowsInvoiceTransactions, readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

/** Which amounts the window asks for. */
export type PaymentCurrency = 'tzs' | 'usd' | 'both';

/** What the window knows of the invoice while a payment is typed. */
export interface PaymentBasis {
  readonly currencyMode: PaymentCurrency;
  /** The invoice's two amounts, which give the rate; null without both. */
  readonly rateBasis: DualAmount | null;
  /** Shillings for one dollar. */
  readonly rate: number | null;
  /** What the window opened with: the balance, or the payment that is corrected, with its cents. */
  readonly opened: DualAmount;
  readonly isCorrection: boolean;
}

const PAID = fieldList('paid_amount', 'paid_amount_usd');
const UNPAID = fieldList('unpaid_amount', 'unpaid_amount_usd');

/**
 * What can still be paid of an invoice: its balance, or all of it where the server gives no balance and nothing was
 * paid. An invoice that was settled under whatever word owes nothing.
 */
export function payableAmounts(invoice: JsonRecord): DualAmount {
  const unpaid = pairOf(invoice.unpaid_amount, invoice.unpaid_amount_usd);
  if (unpaid.tzs > 0 || unpaid.usd > 0) return unpaid;
  const paid = pairOf(invoice.paid_amount, invoice.paid_amount_usd);
  const isPaidInPart = paid.tzs > 0 || paid.usd > 0 || readInvoiceTransactions(invoice).length > 0;
  const wasNeverPaid = !isPaidInPart && (isSaid(invoice, PAID) || knowsInvoiceTransactions(invoice));
  return wasNeverPaid ? pairOf(invoice.total_amount, invoice.total_amount_usd) : { tzs: 0, usd: 0 };
}

/** True for a row that leaves open what is to be paid, or at which rate: the invoice's own record knows. */
export function needsWholeInvoice(invoice: JsonRecord): boolean {
  const { tzs, usd } = payableAmounts(invoice);
  if (tzs === 0 && usd === 0) return !isSaid(invoice, PAID) || !isSaid(invoice, UNPAID);
  return lacksRate(invoice, usd);
}

/** The same for a payment that is corrected. */
export function lacksRate(invoice: JsonRecord, usd: number): boolean {
  const isInDollars = invoiceType(invoice) === 'usd' || usd > 0;
  return isInDollars && invoicePaymentFxFromInvoiceRow(invoice).rate === null;
}

export function paymentBasis(invoice: JsonRecord, opened: DualAmount, isCorrection = false): PaymentBasis {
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

export interface TypedAmounts {
  readonly amount_paid: string;
  readonly amount_paid_usd: string;
}

export function openedTexts({ opened: { tzs, usd }, rate, isCorrection }: PaymentBasis): TypedAmounts {
  const inShillings = tzs > 0 || isCorrection ? tzs : Math.round(usd * (rate ?? 0));
  return { amount_paid: formatWhole(inShillings), amount_paid_usd: formatWhole(usd) };
}

/** An amount in both currencies, as it stands in two fields. */
export type DualText = Readonly<Record<keyof DualAmount, string>>;

/** Both fields say the same money: when one is typed, the other follows at the rate, if there is one. */
export function typeDualText(texts: DualText, currency: keyof DualAmount, text: string, rate: number | null): DualText {
  const typed = { ...texts, [currency]: text };
  if (rate === null) return typed;
  const amount = parseWholeAmountInput(text);
  const inOther = (value: number) => (amount > 0 ? formatWhole(value) : '');
  return currency === 'usd' ? { ...typed, tzs: inOther(amount * rate) } : { ...typed, usd: inOther(amount / rate) };
}

/** What is sent for the typed amounts; NaN where one can't be read. A correction keeps the cents of untouched ones. */
export function amountsToPay(typed: TypedAmounts, basis: PaymentBasis): DualAmount {
  const { currencyMode, opened, isCorrection } = basis;
  const untouched = openedTexts(basis);
  const amountOf = (field: keyof TypedAmounts, booked: number) =>
    isCorrection && typed[field] === untouched[field] ? booked : parseWholeAmountInput(typed[field]);
  const tzs = amountOf('amount_paid', opened.tzs);
  const isInShillings = currencyMode === 'tzs';
  return {
    tzs,
    usd: isInShillings ? hiddenDollars(tzs, opened, isCorrection) : amountOf('amount_paid_usd', opened.usd),
  };
}

/** Where only shillings are typed, the dollar column goes down by the same share. */
export function hiddenDollars(tzs: number, opened: DualAmount, isCorrection = false): number {
  if (opened.usd <= 0 || opened.tzs <= 0 || tzs === opened.tzs) return opened.usd;
  const share = Math.round((opened.usd * tzs) / opened.tzs);
  return isCorrection ? share : Math.min(opened.usd, share);
}

export function wrongAmounts({ tzs, usd }: DualAmount): string | null {
  if (!(tzs >= 0 && usd >= 0 && Number.isFinite(tzs + usd))) return 'Enter valid amounts.';
  return tzs < 1 && usd < 1 ? 'Enter at least 1 TZS or 1 USD.' : null;
}

export function rateLine({ rateBasis, rate }: PaymentBasis): string {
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
