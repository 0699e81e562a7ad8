import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import {
  lacksCustomerName,
  mergeAdminInvoiceCustomerFromReport,
  normalizeInvoiceListRow,
} from '@/records/invoices/invoiceListRow';
import type { ListSource } from '@/resource-list/contract/listSource';

/** For the lists of one owner or customer, which come in one answer. */
export const someInvoicesSource: ListSource = {
  prepare: (rows) => rows.map(normalizeInvoiceListRow),
};

/** The first page at once and the rest behind it: the whole list is searched on the device. */
export const allInvoicesSource: ListSource = {
  ...someInvoicesSource,
  async fetch({ token, onProgress }) {
    const { rows, complete } = await fetchInvoicesListPaged(token, { onPage: (page) => onProgress(page.rows) });
    return { rows, extent: complete ? 'whole' : 'cut' };
  },
  async complete(rows, token) {
    if (!rows.some(lacksCustomerName)) return null;
    const report = normalizeApiListResponse(await fetchAuthedResource('/reports/invoices', token));
    return (shown) => mergeAdminInvoiceCustomerFromReport(shown, report);
  },
};
