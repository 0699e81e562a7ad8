import type { RecordKind } from '@/resource-list/contract/recordKind';

import { invoiceRows } from './invoiceRows';
import { searchInvoicesOnServer } from './invoiceServerSearch';
import { invoiceSlice } from './invoiceSlice';
import { allInvoicesSource, someInvoicesSource } from './invoiceSource';

export const invoiceKind: RecordKind = {
  id: 'invoices',
  fits: (flags) => flags.isInvoicesEndpoint,
  slice: invoiceSlice,
  start: (list) => (list.opening().flags.isInvoicesListExact ? searchInvoicesOnServer(list) : () => {}),
  source(flags) {
    if (flags.isInvoicesListExact) return allInvoicesSource;
    return flags.hasInvoiceRows ? someInvoicesSource : undefined;
  },
  rows: invoiceRows,
};
