import { invoicedAmount, unpaidInvoiceAmount } from '@/records/invoices/invoiceMoney';
import { financeListRowYmd } from '@/records/rowDates';
import type { DateFilterRules, RecordKind } from '@/resource-list/contract/recordKind';
import { dateRangeHelpText } from '@/resource-list/engine/dateFilter';

import { openInvoiceCreateForm, watchInvoiceRouteRequests } from '../create/openInvoiceCreate';
import { invoiceExports } from '../exports/invoiceExports';
import { InvoiceCreateArea } from './InvoiceCreateArea';
import {
  formatActiveInvoiceFilters,
  InvoiceCustomerPicker,
  InvoiceFileSettings,
  InvoiceStatusChips,
} from './InvoiceFilters';
import { invoiceCard } from './invoiceCard';
import { readInvoiceId } from './invoiceId';
import { isInvoicesListExact, shouldNormalizeInvoiceListRows } from './invoiceLists';
import { invoiceRows } from './invoiceRows';
import { searchInvoicesOnServer } from './invoiceServerSearch';
import { allInvoicesSource, ownerOrCustomerInvoicesSource } from './invoiceSource';
import { SelectionPayBar } from './SelectionPayBar';
import { watchOverdueInvoices } from './watchOverdueInvoices';

const invoiceDates: DateFilterRules = {
  dayOf: (invoice) => financeListRowYmd(invoice, '/invoices'),
  help: dateRangeHelpText('invoice date falls in the range (or the day of its entry, where it has no date).'),
};

export const invoiceKind: RecordKind = {
  start(list) {
    const stops = [watchOverdueInvoices(list), watchInvoiceRouteRequests(list)];
    if (isInvoicesListExact(list.getSetup().flags)) stops.push(searchInvoicesOnServer(list));
    return () => {
      for (const stop of stops) stop();
    };
  },
  source(flags) {
    if (isInvoicesListExact(flags)) return allInvoicesSource;
    return shouldNormalizeInvoiceListRows(flags.path) ? ownerOrCustomerInvoicesSource : undefined;
  },
  dates: () => invoiceDates,
  money: { readAmount: invoicedAmount, unpaid: unpaidInvoiceAmount, showsBothCurrencies: true },
  opensCompact: isInvoicesListExact,
  rowId: readInvoiceId,
  rows: invoiceRows,
  searchPlaceholder: 'Search invoice # (424, 428 or 424 428), customer, truck…',
  loadingHint: (flags) =>
    isInvoicesListExact(flags)
      ? 'Showing invoices as soon as the list loads — customer names may fill in shortly after.'
      : undefined,
  header: {
    filters: InvoiceStatusChips,
    pickers: InvoiceCustomerPicker,
    panels: InvoiceFileSettings,
    createForm: InvoiceCreateArea,
  },
  activeFilters: formatActiveInvoiceFilters,
  bars: SelectionPayBar,
  card: invoiceCard,
  create: (list) => void openInvoiceCreateForm(list),
  exports: invoiceExports,
};
