import type { RecordKind } from '@/resource-list/contract/recordKind';
import { followRouteToInvoice, openInvoiceCreateForm } from '../create/invoiceCreate';
import { invoiceExports } from '../exports/invoiceExports';
import { InvoiceCreateArea } from './InvoiceCreateArea';
import { InvoiceChips, InvoiceCustomerPicker } from './InvoiceFilters';
import { invoiceCard } from './invoiceCard';
import { readInvoiceId } from './invoiceId';
import { invoiceRows } from './invoiceRows';
import { searchInvoicesOnServer } from './invoiceServerSearch';
import { allInvoicesSource, someInvoicesSource } from './invoiceSource';
import { remindOfOverdueInvoices } from './overdueAlert';
import { SelectionPayBar } from './SelectionPayBar';

export const invoiceKind: RecordKind = {
  id: 'invoices',
  fits: (flags) => flags.isInvoicesEndpoint,
  start(list) {
    const stops = [remindOfOverdueInvoices(list), followRouteToInvoice(list)];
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
  header: {
    filters: InvoiceChips,
    pickers: InvoiceCustomerPicker,
    createForm: InvoiceCreateArea,
  },
  bars: SelectionPayBar,
  card: invoiceCard,
  create: openInvoiceCreateForm,
  exports: invoiceExports,
};
