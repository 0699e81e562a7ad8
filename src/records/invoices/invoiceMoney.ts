import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero, amountValue } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';

import { parseMoneyDigitsOnly, readFirstDualAmount } from '../rowAmounts';
import { type AccountCurrency, normalizeAccountCurrency } from '../treasury/accountCurrency';
import type { DualAmount, InvoiceCurrency } from './invoiceBalance';

/** For shillings only. The amounts saved on an invoice are without VAT. */
export const INVOICE_EXPORT_VAT_RATE = 0.18;

const CURRENCY = fieldList('invoice_type', 'currency');
const TOTAL = fieldList('total_amount', 'amount');
const AVAILABLE = fieldList('available_amount', 'available_balance');

/** In whole shillings. Calculated in percent, because 0.18 is inexact and half shillings would be lost. */
export function calculateShillingVat(amount: number): number {
  return Math.round((amount * Math.round(INVOICE_EXPORT_VAT_RATE * 100)) / 100);
}

/**
 * The currency that the invoice was issued in. Without a type, it's dollars only if the dollar amount differs from the
 * shilling amount.
 */
export function readInvoiceCurrency(invoice: JsonRecord): InvoiceCurrency {
  const type = fieldText(invoice.invoice_type).toLowerCase();
  if (type === 'usd' || type === 'tzs') return type;
  const dollars = amountOrZero(invoice.total_amount_usd);
  return dollars > 0 && dollars !== amountOrZero(firstPresentText(invoice, TOTAL)) ? 'usd' : 'tzs';
}

/** Keeps only the amount in the invoice's own currency, because the other one is the same money again. */
export function keepInvoiceCurrencyAmount(invoice: JsonRecord, { tzs, usd }: DualAmount): DualAmount {
  if (tzs === 0 || usd === 0) return { tzs, usd };
  return readInvoiceCurrency(invoice) === 'usd' ? { tzs: 0, usd } : { tzs, usd: 0 };
}

/** The invoice's total in its own currency. Null if it has no amount. */
export function invoicedAmount(invoice: JsonRecord): DualAmount | null {
  const total = readFirstDualAmount(invoice, 'total_amount', 'amount');
  return total && keepInvoiceCurrencyAmount(invoice, total);
}

/**
 * The unpaid amount in the invoice's own currency. If the server doesn't send it, it's the total minus the payments.
 */
export function unpaidInvoiceAmount(invoice: JsonRecord): DualAmount {
  const invoiced = readFirstDualAmount(invoice, 'total_amount', 'amount', 'unpaid_amount');
  const { tzs, usd } = keepInvoiceCurrencyAmount(invoice, invoiced ?? { tzs: 0, usd: 0 });
  const rest = (unpaid: unknown, whole: number, paid: unknown) =>
    whole === 0 ? 0 : Math.max(0, amountOrNull(unpaid) ?? whole - amountOrZero(paid));
  return {
    tzs: rest(invoice.unpaid_amount, tzs, invoice.paid_amount),
    usd: rest(invoice.unpaid_amount_usd, usd, invoice.paid_amount_usd),
  };
}

/** An amount in the invoice's own currency. */
export function formatAmountInInvoiceCurrency(invoice: JsonRecord, tzsValue: unknown, usdValue: unknown): string {
  const usd = parseMoneyDigitsOnly(usdValue);
  return isInDollars(invoice) && usd !== 0
    ? formatMoneyWhole(usd, 'USD')
    : formatMoneyWhole(parseMoneyDigitsOnly(tzsValue));
}

function isInDollars(invoice: JsonRecord): boolean {
  return firstPresentText(invoice, CURRENCY).toLowerCase() === 'usd';
}

/** Explains an amount as it is saved: in the invoice's own currency, and what the other column contains. */
export function formatInvoiceStoredMoneyLine(invoice: JsonRecord, tzsValue: unknown, usdValue: unknown): string {
  const [tzs, usd] = [parseMoneyDigitsOnly(tzsValue), parseMoneyDigitsOnly(usdValue)];
  const [shillings, dollars] = [formatMoneyWhole(tzs, 'TZS'), formatMoneyWhole(usd, 'USD')];
  if (isInDollars(invoice)) {
    return `Original currency ${dollars}. TZS equivalent ${shillings}. These are one amount in two currencies and are not added together.`;
  }
  if (usd === 0) return `Original currency ${shillings}. No USD amount is stored.`;
  if (tzs === usd) {
    return `Original currency ${shillings}. The USD column stores the same number and is not an exchange conversion.`;
  }
  return `Original currency ${shillings}. Stored USD ${dollars}. These figures are not added together.`;
}

/** An account without a readable currency counts as a shilling account. */
export function normalizeInvoicePayBankLedgerCurrency(currency: unknown): AccountCurrency {
  return normalizeAccountCurrency(currency) ?? 'TZS';
}

/** The balance from which a supplier can pay an invoice. Left out if unknown. */
export function summarizeInvoicePaySupplierBalanceRow(supplier: JsonRecord): string {
  const available = firstPresentText(supplier, AVAILABLE);
  const amount = available ? amountValue(available) : Number.NaN;
  return Number.isFinite(amount)
    ? `Balances in TZS · Available ${formatWhole(Math.max(0, amount))}`
    : 'Balances in TZS';
}
