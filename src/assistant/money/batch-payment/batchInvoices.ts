/*
 * Chooses the unpaid invoices that a batch request means and writes the preview the user reads
 * before saying yes. `filterInvoicesForBatch` applies the numbers, exclusions, amount limit and
 * name of the request, then cuts the result to a maximum. `formatBatchPayPreview` takes that cut
 * list, shows its first lines and sums them. Names are compared in normalized form on both sides.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import {
  readInvoiceCustomerName,
  readInvoiceNumberOrId,
  readInvoicePersonDisplayName,
} from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { readUnpaidInvoiceBalance } from '../invoice-payment/paymentResolution';
import { findInvoicesByTypedNumber } from '../invoice-payment/typedInvoiceNumbers';
import type { BatchPayRequest } from './batchRequest';

type Rows = readonly JsonRecord[];

/**
 * A request with a customer gets the larger limit. With 30 matches, a customer keeps all 30, while
 * any other request keeps 25 and `all` still says 30.
 */
const MOST = { ofCustomer: 40, others: 25 };
const MOST_LISTED = 10;

export function invoiceNumberLabel(invoice: JsonRecord): string {
  return readInvoiceNumberOrId(invoice) || '—';
}

function namesIn(invoice: JsonRecord): string {
  return normalizeAssistantText([readInvoiceCustomerName(invoice), readInvoicePersonDisplayName(invoice)].join(' '));
}

/**
 * Words may stand in any order, and single letters are ignored unless the whole query is found as
 * written. An empty query is contained in every name, so the caller must test for one first.
 */
export function isInvoiceOfCustomer(invoice: JsonRecord, query: string): boolean {
  const [names, asked] = [namesIn(invoice), normalizeAssistantText(query)];
  const words = asked.split(' ').filter((word) => word.length > 1);
  return names.includes(asked) || (words.length > 0 && words.every((word) => names.includes(word)));
}

/**
 * Stricter than `isInvoiceOfCustomer`: a one-letter word makes the word-by-word comparison fail
 * instead of being passed over.
 */
function isNamed(invoice: JsonRecord, query: string): boolean {
  const [names, asked] = [namesIn(invoice), normalizeAssistantText(query)];
  return names.includes(asked) || asked.split(' ').every((word) => word.length > 1 && names.includes(word));
}

/** The invoices that a request means, up to a limit. `all` is their number without the limit. */
export function filterInvoicesForBatch(
  invoices: Rows,
  { customerQuery, supplierQuery, maxAmount = 0, leftOut = [], numbers }: BatchPayRequest,
): { readonly invoices: Rows; readonly all: number } {
  const isAmong = (invoice: JsonRecord, among: readonly string[]) =>
    among.some((number) =>
      [findInvoicesByNumberQueryStrict([invoice], number), findInvoicesByTypedNumber([invoice], number)].some(
        ({ length }) => length > 0,
      ),
    );
  const meant = invoices.filter((invoice) => {
    if (isAmong(invoice, leftOut) || (numbers && !isAmong(invoice, numbers))) return false;
    const { tzs, usd } = readUnpaidInvoiceBalance(invoice);
    // Dollars count only where no shillings are owed. A `maxAmount` of 0 sets no limit; with
    // 500,000, an invoice owing 600,000 is dropped.
    const owed = tzs || usd;
    if (fieldText(invoice.status).toLowerCase() === 'paid' || owed <= 0 || (maxAmount > 0 && owed > maxAmount))
      return false;
    if (customerQuery) return isInvoiceOfCustomer(invoice, customerQuery);
    return !supplierQuery || isNamed(invoice, supplierQuery);
  });
  return { invoices: meant.slice(0, customerQuery ? MOST.ofCustomer : MOST.others), all: meant.length };
}

function lineOf(invoice: JsonRecord): string {
  const customer = readInvoiceCustomerName(invoice);
  const owed = formatInvoiceDualBalancePair(readUnpaidInvoiceBalance(invoice));
  return `• ${invoiceNumberLabel(invoice)}${customer && ` (${customer})`} — ${owed}`;
}

export function formatBatchPayPreview(invoices: Rows, request: BatchPayRequest): string {
  const { customerQuery: customer, sourceQuery: source, supplierQuery: registration } = request;
  if (invoices.length === 0) {
    return [
      'Hakuna invoice zinazolingana na vigezo ulivyotoa.',
      ...(customer ? [`Mteja: ${customer}`] : []),
      ...(source ? [`Malipo kutoka: ${source}`] : []),
      ...(registration ? [`Registration: ${registration}`] : []),
    ].join('\n');
  }
  const listed = invoices.slice(0, MOST_LISTED);
  const left = invoices.length - listed.length;
  // A source that already begins with "benk" or "bank" is shown as it is; any other gets "supplier
  // " before it, so "QIM" reads "kutoka supplier QIM".
  const from = source ? ` kutoka ${/^(?:benk|bank)\b/i.test(source) ? '' : 'supplier '}${source}` : '';
  // Only the listed lines are summed, in shillings. With 23 invoices, 10 are listed, 13 are
  // counted as "zingine", and the total says that it covers the first 10.
  const total = listed.reduce((sum, invoice) => sum + readUnpaidInvoiceBalance(invoice).tzs, 0);
  return [
    customer
      ? `Malipo ya pamoja — invoice zote za mteja ${customer}${from}:`
      : `Nimepata invoice ${invoices.length} za malipo ya pamoja${from}:`,
    '',
    ...listed.map(lineOf),
    ...(left > 0 ? [`… na ${left} zingine.`] : []),
    '',
    `Jumla ya salio: ${formatMoneyWhole(total)}${left > 0 ? ` (ya kwanza ${MOST_LISTED}, TZS leg)` : ''}`,
    '',
    'Thibitisha kwa ndio kuanza malipo ya kwanza (moja moja, na Face ID). Baada ya kila malipo nitaendelea moja kwa moja.',
  ].join('\n');
}
