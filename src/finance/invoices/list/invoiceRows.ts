import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import {
  invoiceSyntheticCustomerKeyFromDisplayName,
  readInvoiceCustomerName,
  readInvoicePersonDisplayName,
} from '@/records/invoices/invoiceParties';
import { invoiceSubmissionBadge, type SubmissionBadge } from '@/records/invoices/submissionBadge';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { filterRowsByText } from '@/resource-list/engine/searchStage';

import { readInvoiceId } from './invoiceId';
import { type InvoiceListState, type InvoiceStatusFilter, invoiceSlice } from './invoiceSlice';

const CUSTOMER_ID = fieldList('customer_id', 'customer.id', 'route.customer_id');

const BADGES: Readonly<Partial<Record<InvoiceStatusFilter, SubmissionBadge>>> = {
  not_submitted: 'Not submitted',
  submitted: 'Submitted',
  follow_up_due: 'Follow-up due',
};

type InvoiceInputs = Pick<
  InvoiceListState,
  'invoiceStatusFilter' | 'invoiceCustomerFilterId' | 'invoiceCustomerFilterText' | 'serverHits'
>;

export const invoiceRows: RowPipeline<InvoiceInputs> = {
  getInputs(list) {
    const { invoiceStatusFilter, invoiceCustomerFilterId, invoiceCustomerFilterText, serverHits } =
      list.read(invoiceSlice);
    return { invoiceStatusFilter, invoiceCustomerFilterId, invoiceCustomerFilterText, serverHits };
  },
  search(rows, text, { serverHits }) {
    // "424 428" searches for two invoice numbers.
    const found = filterRowsByText(rows, text, { spaceSeparatedNumericTerms: true });
    if (serverHits?.query !== text) return found;
    const hits = new Set(found);
    return rows.filter((row) => hits.has(row) || serverHits.ids.has(readInvoiceId(row)));
  },
  filter(rows, { invoiceStatusFilter, invoiceCustomerFilterId, invoiceCustomerFilterText }) {
    const isCustomers = customerTest(invoiceCustomerFilterId, invoiceCustomerFilterText);
    if (invoiceStatusFilter === 'all' && !isCustomers) return rows;
    return rows.filter((row) => matchesInvoiceStatusFilter(row, invoiceStatusFilter) && (isCustomers?.(row) ?? true));
  },
};

export function matchesInvoiceStatusFilter(invoice: Row, filter: InvoiceStatusFilter): boolean {
  if (filter === 'all') return true;
  const badge = BADGES[filter];
  if (badge) return invoiceSubmissionBadge(invoice) === badge;
  return (fieldText(invoice.status).toLowerCase() === 'paid') === (filter === 'paid');
}

/** The customer's id. If there is none, a key made from the name. */
export function invoiceCustomerKey(invoice: Row): string {
  const name = readInvoiceCustomerName(invoice);
  return firstFilledText(invoice, CUSTOMER_ID) || (name && invoiceSyntheticCustomerKeyFromDisplayName(name));
}

function customerTest(id: string, typed: string): ((row: Row) => boolean) | null {
  if (id) return (row) => invoiceCustomerKey(row) === id;
  const text = typed.trim().toLowerCase();
  if (!text) return null;
  return (row) =>
    `${readInvoiceCustomerName(row)} ${readInvoicePersonDisplayName(row)}`.toLowerCase().trim().includes(text);
}
