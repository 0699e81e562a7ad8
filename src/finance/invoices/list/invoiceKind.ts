import type { RecordKind } from '@/resource-list/contract/recordKind';
import { InvoiceCustomerPicker, InvoiceStatusChips } from './InvoiceFilters';
import { invoiceCard } from './invoiceCard';
import { readInvoiceId } from './invoiceId';
import { invoiceRows } from './invoiceRows';
import { searchInvoicesOnServer } from './invoiceServerSearch';
import { allInvoicesSource, someInvoicesSource } from './invoiceSource';
import { remindOfOverdueInvoices } from './overdueAlert';

export const invoiceKind: RecordKind = {
  id: 'invoices',
  fits: (flags) => flags.isInvoicesEndpoint,
  start(list) {
    const stops = [remindOfOverdueInvoices(list)];
    if (list.opening().flags.isInvoicesListExact) stops.push(searchInvoicesOnServer(list));
    return () => {
      for (const stop of stops) stop();
    };
  },
  source(flags) {
    if (flags.isInvoicesListExact) return allInvoicesSource;
    return flags.hasInvoiceRows ? someInvoicesSource : undefined;
  },
  rowId: readInvoiceId,
  rows: invoiceRows,
  searchPlaceholder: 'Search invoice # (424, 428 or 424 428), customer, truck…',
  loadingHint: ({ isInvoicesListExact }) =>
    isInvoicesListExact
      ? 'Showing invoices as soon as the list loads — customer names may fill in shortly after.'
      : undefined,
  header: { filters: InvoiceStatusChips, pickers: InvoiceCustomerPicker },
  card: invoiceCard,
};
