import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import {
  isCustomerNameMissing,
  mergeAdminInvoiceCustomerFromReport,
  normalizeInvoiceListRow,
} from '@/records/invoices/invoiceListRow';
import type { ListSource } from '@/resource-list/contract/listSource';

/** For the invoices of one owner or customer, which arrive in a single answer. */
export const ownerOrCustomerInvoicesSource: ListSource = {
  prepare: (rows) => rows.map(normalizeInvoiceListRow),
};

/** Shows the first page at once and then loads all others, because the device searches the whole list. */
export const allInvoicesSource: ListSource = {
  ...ownerOrCustomerInvoicesSource,
  async fetch({ token, onProgress }) {
    const { rows, complete } = await fetchInvoicesListPaged(token, { onPage: (page) => onProgress(page.rows) });
    return { rows, extent: complete ? 'whole' : 'cut' };
  },
  async complete(rows, token) {
    if (!rows.some(isCustomerNameMissing)) return null;
    const report = normalizeApiListResponse(await fetchAuthedResource('/reports/invoices', token));
    return (shown) => mergeAdminInvoiceCustomerFromReport(shown, report);
  },
};
