import { roundToCents } from '@/core/money/amounts';
import { findCurrencies } from '@/core/money/currencyMentions';
import { parseGroupedMoney } from '@/core/money/groupedMoney';

import { findDollarsAndShillings } from '@/records/documents/convertedAmounts';
import { readPaidAmount } from '@/records/documents/paidAmount';
import { readPrintedFigures } from '@/records/documents/printedFigures';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import type { InvoiceHints } from './invoiceHints';

const GROUPED = String.raw`\d{1,3}(?:[,.\s]\d{3})+(?!\d)(?:[.,]\d{1,2}(?!\d))?`;
const AMOUNT = new RegExp(String.raw`${GROUPED}|\d+(?:[.,]\d{1,2})?`, 'g');

const INCLUSIVE = /\b(?:incl\w*\.?\s+(?:of\s+)?|with |na )(?:vat|tax)\b|\b(?:vat|tax)\W+incl/i;
const TOTAL_LINE = /total|jumla|grand|amount\s*due|balance|kiasi|payable/i;

const LEAST = 1_000;

/** Returns 0 for a line without amounts. */
export function pickLargestAmountFromLine(line: string): number {
  return Math.max(0, ...(line.match(AMOUNT) ?? []).map((text) => parseGroupedMoney(text) ?? 0));
}

/** The largest amount in the lines that pass `fits`, or 0. */
function largestOf(lines: readonly string[], fits: (line: string) => boolean, least = 0): number {
  const amounts = lines.filter(fits).map(pickLargestAmountFromLine);
  return Math.max(0, ...amounts.filter((amount) => amount >= least));
}

/** The total of an invoice. If no line is called a total, it's the largest amount. */
export function extractInvoiceTotal(lines: readonly string[]): number {
  return largestOf(lines, (line) => TOTAL_LINE.test(line)) || largestOf(lines, () => true, LEAST);
}

type InvoiceAmounts = Pick<
  InvoiceHints,
  'amount' | 'withVat' | 'amount_tzs_hint' | 'invoice_type' | 'other_currency' | 'amountNeedsReview' | 'isAmountGuessed'
>;

/** The invoice amount in its own currency. Shillings are without VAT. */
export function extractInvoiceAmounts(text: string): InvoiceAmounts {
  const [dollars, shillings] =
    findDollarsAndShillings(readPrintedFigures(text)) ??
    (['USD', 'TZS'] as const).map((currency) => readPaidAmount(text, { currency, isBill: true }).paid);
  if (dollars && shillings) {
    return { amount: roundToCents(dollars), amount_tzs_hint: Math.round(shillings), invoice_type: 'usd' };
  }
  const { paid = 0, oneOf, currency: beside, beforeVat, isGuessed } = readPaidAmount(text, { isBill: true });
  const named = findCurrencies(text);
  const currency = beside ?? named.find((each) => each !== 'TZS') ?? named[0];
  if (currency && currency !== 'USD' && currency !== 'TZS') return { other_currency: currency };
  const hasVat = beforeVat !== undefined || INCLUSIVE.test(text);
  const isInShillings = currency === 'TZS' || hasVat || /\btanzania\b/i.test(text);
  const invoice_type = currency === 'USD' ? 'usd' : isInShillings ? 'tzs' : undefined;
  if (oneOf) return { invoice_type, amountNeedsReview: true };
  const net = beforeVat ?? (hasVat ? paid / (1 + INVOICE_EXPORT_VAT_RATE) : paid);
  const amount = (currency === 'USD' ? roundToCents(paid) : Math.round(net)) || undefined;
  const withVat = currency !== 'USD' && hasVat && amount ? Math.round(paid) : undefined;
  return { invoice_type, amount, withVat, isAmountGuessed: isGuessed };
}
