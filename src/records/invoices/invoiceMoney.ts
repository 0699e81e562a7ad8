import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountOrNull, amountValue, readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';

import { parseMoneyDigitsOnly, statedAmount } from '../rowAmounts';
import { type AccountCurrency, accountCurrencyOf } from '../treasury/accountCurrency';
import type { DualAmount, InvoiceCurrency } from './invoiceBalance';

/** On shillings only, and never part of what an invoice stores. */
export const INVOICE_EXPORT_VAT_RATE = 0.18;

const CURRENCY = fieldList('invoice_type', 'currency');
const TOTAL = fieldList('total_amount', 'amount');
const AVAILABLE = fieldList('available_amount', 'available_balance');

/** In whole shillings. In hundredths, as 0.18 itself would lose half shillings. */
export function vatOnShillings(amount: number): number {
  return Math.round((amount * Math.round(INVOICE_EXPORT_VAT_RATE * 100)) / 100);
}

/** The currency that an invoice is written in. Without a type, dollars that only repeat the shillings are none. */
export function invoiceCurrencyOf(invoice: JsonRecord): InvoiceCurrency {
  const type = fieldText(invoice.invoice_type).toLowerCase();
  if (type === 'usd' || type === 'tzs') return type;
  const dollars = readableAmount(invoice.total_amount_usd);
  return dollars > 0 && dollars !== readableAmount(firstPresentText(invoice, TOTAL)) ? 'usd' : 'tzs';
}

/** What an invoice adds to a sum: the other column holds the same amount again, in the other currency. */
export function inOwnCurrency(invoice: JsonRecord, { tzs, usd }: DualAmount): DualAmount {
  if (tzs === 0 || usd === 0) return { tzs, usd };
  return invoiceCurrencyOf(invoice) === 'usd' ? { tzs: 0, usd } : { tzs, usd: 0 };
}

/** What an invoice adds to what was invoiced, paid or not; null when it says no amount. */
export function invoicedAmount(invoice: JsonRecord): DualAmount | null {
  const total = statedAmount(invoice, 'total_amount', 'amount');
  return total && inOwnCurrency(invoice, total);
}

/** What is still unpaid of it; where it doesn't say, what its payments leave. */
export function unpaidInvoiceAmount(invoice: JsonRecord): DualAmount {
  const invoiced = statedAmount(invoice, 'total_amount', 'amount', 'unpaid_amount');
  const { tzs, usd } = inOwnCurrency(invoice, invoiced ?? { tzs: 0, usd: 0 });
  const rest = (unpaid: unknown, whole: number, paid: unknown) =>
    whole === 0 ? 0 : Math.max(0, amountOrNull(unpaid) ?? whole - readableAmount(paid));
  return {
    tzs: rest(invoice.unpaid_amount, tzs, invoice.paid_amount),
    usd: rest(invoice.unpaid_amount_usd, usd, invoice.paid_amount_usd),
  };
}

/** One amount of an invoice in its own currency. */
export function invoiceMoneyInBrief(invoice: JsonRecord, tzsValue: unknown, usdValue: unknown): string {
  const usd = parseMoneyDigitsOnly(usdValue);
  return isInDollars(invoice) && usd !== 0
    ? formatMoneyWhole(usd, 'USD')
    : formatMoneyWhole(parseMoneyDigitsOnly(tzsValue));
}

function isInDollars(invoice: JsonRecord): boolean {
  return firstPresentText(invoice, CURRENCY).toLowerCase() === 'usd';
}

/** One amount of an invoice as it is stored: in its own currency, and what the other column holds. */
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

/** An account without a readable currency is one in shillings. */
export function normalizeInvoicePayBankLedgerCurrency(currency: unknown): AccountCurrency {
  return accountCurrencyOf(currency) ?? 'TZS';
}

/** What a supplier can pay from. A balance that isn't known is left out. */
export function summarizeInvoicePaySupplierBalanceRow(supplier: JsonRecord): string {
  const available = firstPresentText(supplier, AVAILABLE);
  const amount = available ? amountValue(available) : Number.NaN;
  return Number.isFinite(amount)
    ? `Balances in TZS · Available ${formatWhole(Math.max(0, amount))}`
    : 'Balances in TZS';
}
