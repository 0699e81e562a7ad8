import { roundedToCents } from '@/core/money/amounts';
import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { dollarsWithWorth, mayBeRate, rateOn } from '@/records/documents/amounts/exchangedMoney';
import { currenciesOnPaper } from '@/records/documents/amounts/headCurrency';
import { readPaidAmount } from '@/records/documents/amounts/paidAmount';
import { withoutOldBalance } from '@/records/documents/receipts/oldBalance';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import type { InvoiceHints } from './invoiceHints';

const GROUPED = String.raw`\d{1,3}(?:[,.\s]\d{3})+(?!\d)(?:[.,]\d{1,2}(?!\d))?`;
const AMOUNT = new RegExp(String.raw`${GROUPED}|\d+(?:[.,]\d{1,2})?`, 'g');

const INCLUSIVE = /\b(?:incl\w*\.?\s+(?:of\s+)?|with |na )(?:vat|tax)\b|\b(?:vat|tax)\W+incl/i;
const TOTAL_LINE = /total|jumla|grand|amount\s*due|balance|kiasi|payable/i;

const LEAST = 1_000;
/** No trip costs less in shillings. */
const LEAST_SHILLINGS = 100_000;
/** None costs more in dollars: the amount was misread. */
const MOST_DOLLARS = 100_000;

/** The largest amount of a line; 0 when it has none. */
export function pickLargestAmountFromLine(line: string): number {
  return Math.max(0, ...(line.match(AMOUNT) ?? []).map((text) => parseGroupedMoney(text) ?? 0));
}

/** The largest amount that a line with one of these words has; 0 for none. */
function largestOf(lines: readonly string[], fits: (line: string) => boolean, least = 0): number {
  const amounts = lines.filter(fits).map(pickLargestAmountFromLine);
  return Math.max(0, ...amounts.filter((amount) => amount >= least));
}

/** The total of an invoice; on one that names none, its largest amount. */
export function extractPlainAmount(lines: readonly string[]): number {
  return largestOf(lines, (line) => TOTAL_LINE.test(line)) || largestOf(lines, () => true, LEAST);
}

type InvoiceAmounts = Pick<
  InvoiceHints,
  | 'amount'
  | 'withVat'
  | 'amount_tzs_hint'
  | 'invoice_type'
  | 'other_currency'
  | 'amountNeedsReview'
  | 'isAmountGuessed'
  | 'lacksCurrency'
>;

/** What an invoice is about, in its own currency; in shillings without VAT. */
export function extractInvoiceAmounts(printed: string): InvoiceAmounts {
  const { text } = withoutOldBalance(printed);
  const [dollars = 0, shillings = 0] =
    dollarsWithWorth(text) ??
    (['USD', 'TZS'] as const).map((currency) => readPaidAmount(text, { currency, isBill: true }).paid);
  const worth = mayBeRate(shillings / dollars) ? shillings : dollars * (rateOn(text) ?? 0);
  if (dollars && worth) {
    return { amount: roundedToCents(dollars), amount_tzs_hint: Math.round(worth), invoice_type: 'usd' };
  }
  const { paid = 0, oneOf, currency: beside, beforeVat, isGuessed } = readPaidAmount(text, { isBill: true });
  const named = currenciesOnPaper(text);
  const currency = beside ?? named.find((each) => each !== 'TZS') ?? named[0];
  if (currency && currency !== 'USD' && currency !== 'TZS') return { other_currency: currency };
  const hasVat = beforeVat !== undefined || INCLUSIVE.test(text);
  const lacksCurrency = currency === undefined && paid > 0 && paid < LEAST_SHILLINGS ? true : undefined;
  const isInShillings = currency === 'TZS' || (!lacksCurrency && (hasVat || /\btanzania\b/i.test(text)));
  const invoice_type = currency === 'USD' ? 'usd' : isInShillings ? 'tzs' : undefined;
  if (oneOf || (currency === 'USD' && paid > MOST_DOLLARS)) return { invoice_type, amountNeedsReview: true };
  const net = beforeVat ?? (hasVat ? paid / (1 + INVOICE_EXPORT_VAT_RATE) : paid);
  const isWhole = currency === 'USD' || lacksCurrency;
  const amount = (isWhole ? roundedToCents(paid) : Math.round(net)) || undefined;
  const withVat = !isWhole && hasVat && amount ? Math.round(paid) : undefined;
  return { invoice_type, amount, withVat, isAmountGuessed: isGuessed, lacksCurrency };
}
