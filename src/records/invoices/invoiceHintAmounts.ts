import { parseGroupedMoney } from '@/core/money/groupedMoney';

import { INVOICE_EXPORT_VAT_RATE } from './invoiceMoney';

const GROUPED = String.raw`\d{1,3}(?:[,.\s]\d{3})+(?!\d)(?:[.,]\d{1,2}(?!\d))?`;
const AMOUNT = new RegExp(String.raw`${GROUPED}|\d+(?:[.,]\d{1,2})?`, 'g');
const AMOUNT_IN_ONE = /\d[\d,]*(?:\.\d{1,2})?/g;

const USD = /\$|\busd\b|dollars?/i;
const TZS = /\b(?:tzs|tsh|tanzania|shillings?)\b/i;
const BEFORE_VAT = /\b(?:excl|excluding)\.?\s*vat\b|\b(?:without vat|bila vat|net amount|sub\s*total|before vat)\b/i;
const WITH_VAT = /\b(?:incl|including)\.?\s*vat\b|\b(?:with vat|na vat|gross|total\s*due|amount\s*due)\b/i;
const TOTAL = /\b(?:total|jumla|grand)\b/i;
const TOTAL_LINE = /total|jumla|grand|amount\s*due|balance|kiasi|payable/i;
const VAT = /\bvat\b/i;

const LEAST = 1_000;
const LEAST_VAT = 100;
/** On a line with both currencies, a lone amount from here on is in shillings. */
const SHILLINGS_FROM = 50_000;

/** Numbers that reach somebody or name something, and days. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b(?:tel|telephone|phone|simu|mobile|cell|fax|whatsapp|tin|vrn|vat\s*(?:reg|no)|account|acc|a\/c|akaunti|box|swift)\b[\s.]*(?:(?:no|number|namba|reg)\b[\s.]*)*[:#]?\s*\+?\d[\d\s()/-]*(?![,.]?\d)/gi,
  /(?:\+|\b)255[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|\b0\d{2,3}[\s-]?\d{3}[\s-]?\d{3,4}\b/g,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b|\b\d{1,2}[\s./-]+[a-z]{3,9}[\s./-]+20\d\d\b/gi,
];

/** The line without the numbers that are no money. */
export function moneyPartOf(line: string, invoiceNumber = ''): string {
  const rest = invoiceNumber ? line.replaceAll(invoiceNumber, ' ; ') : line;
  return NO_AMOUNTS.reduce((left, numbers) => left.replace(numbers, ' ; '), rest);
}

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

/** What stands beside the name of a currency; 0 for none. */
export function extractLabeledCurrencyAmounts(lines: readonly string[]): {
  readonly usd: number;
  readonly tzs: number;
} {
  let [usd, tzs] = [0, 0];
  for (const line of lines) {
    const [hasUsd, hasTzs] = [USD.test(line), TZS.test(line)];
    if (hasUsd && hasTzs) {
      const amounts = (line.match(AMOUNT_IN_ONE) ?? []).flatMap((text) => parseGroupedMoney(text) ?? []);
      const [only = 0, another] = amounts;
      if (another !== undefined) [usd, tzs] = [Math.min(...amounts), Math.max(...amounts)];
      else if (only >= SHILLINGS_FROM) tzs = Math.max(tzs, only);
      else usd = Math.max(usd, only);
    } else if (hasUsd) usd = Math.max(usd, pickLargestAmountFromLine(line));
    else if (hasTzs) tzs = Math.max(tzs, pickLargestAmountFromLine(line));
  }
  return { usd, tzs };
}

/** Invoices in shillings are recorded without VAT. 0 when the paper doesn't show that amount. */
export function extractTzsExVatAmount(lines: readonly string[]): number {
  const text = lines.join('\n');
  const named = lines.filter((line) => BEFORE_VAT.test(line)).map(pickLargestAmountFromLine);
  const net = named.find((amount) => amount >= LEAST);
  if (net) return net;
  const vatLines = lines.filter((line) => VAT.test(line) && !BEFORE_VAT.test(line)).map(pickLargestAmountFromLine);
  const vat = vatLines.findLast((amount) => amount >= LEAST_VAT) ?? 0;
  const total = largestOf(lines, (line) => WITH_VAT.test(line) || TOTAL.test(line), LEAST);
  if (vat > 0 && total > vat) return total - vat;
  const hasVat = WITH_VAT.test(text) || (VAT.test(text) && !BEFORE_VAT.test(text));
  return hasVat ? Math.round(total / (1 + INVOICE_EXPORT_VAT_RATE)) : 0;
}
