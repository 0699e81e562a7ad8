import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  readInvoiceCustomerName,
  readInvoiceNumberOrId,
  readInvoicePersonDisplayName,
} from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { balanceOf } from '../invoice-payment/paymentResolution';
import { invoicesWrittenAs } from '../invoice-payment/typedNumbers';
import type { BatchPayRequest } from './batchRequest';

type Rows = readonly JsonRecord[];

const MOST = { ofCustomer: 40, others: 25 };

export function batchLabel(invoice: JsonRecord): string {
  return readInvoiceNumberOrId(invoice) || '—';
}

function namesIn(invoice: JsonRecord): string {
  return normalizeAssistantText([readInvoiceCustomerName(invoice), readInvoicePersonDisplayName(invoice)].join(' '));
}

export function isOfCustomer(invoice: JsonRecord, query: string): boolean {
  const [names, asked] = [namesIn(invoice), normalizeAssistantText(query)];
  const words = asked.split(' ').filter((word) => word.length > 1);
  return names.includes(asked) || (words.length > 0 && words.every((word) => names.includes(word)));
}

function isNamed(invoice: JsonRecord, query: string): boolean {
  const [names, asked] = [namesIn(invoice), normalizeAssistantText(query)];
  return names.includes(asked) || asked.split(' ').every((word) => word.length > 1 && names.includes(word));
}

/** The invoices that a request means, in the order of the list, and how many there are in all. */
export function filterInvoicesForBatch(
  invoices: Rows,
  { customerQuery, supplierQuery, maxAmount = 0, leftOut = [], numbers }: BatchPayRequest,
): { readonly invoices: Rows; readonly all: number } {
  const isAmong = (invoice: JsonRecord, among: readonly string[]) =>
    among.some((number) =>
      [findInvoicesByNumberQueryStrict([invoice], number), invoicesWrittenAs([invoice], number)].some(
        ({ length }) => length > 0,
      ),
    );
  const meant = invoices.filter((invoice) => {
    if (isAmong(invoice, leftOut) || (numbers && !isAmong(invoice, numbers))) return false;
    const { tzs, usd } = balanceOf(invoice);
    const owed = tzs || usd;
    if (fieldText(invoice.status).toLowerCase() === 'paid' || owed <= 0 || (maxAmount > 0 && owed > maxAmount))
      return false;
    if (customerQuery) return isOfCustomer(invoice, customerQuery);
    return !supplierQuery || isNamed(invoice, supplierQuery);
  });
  return { invoices: meant.slice(0, customerQuery ? MOST.ofCustomer : MOST.others), all: meant.length };
}

/** What was looked for, where no invoice fits it. */
export function noneFound({ customerQuery, sourceQuery, supplierQuery }: BatchPayRequest): string {
  return [
    'Hakuna invoice zinazolingana na vigezo ulivyotoa.',
    ...(customerQuery ? [`Mteja: ${customerQuery}`] : []),
    ...(sourceQuery ? [`Malipo kutoka: ${sourceQuery}`] : []),
    ...(supplierQuery ? [`Registration: ${supplierQuery}`] : []),
  ].join('\n');
}
