import type { ListOpening, ListSlice } from '@/resource-list/contract/openList';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';
import { isReopened } from '@/resource-list/engine/isReopened';

export type InvoiceStatusFilter = 'all' | 'unpaid' | 'paid' | 'not_submitted' | 'submitted' | 'follow_up_due';

export interface InvoiceListState {
  readonly invoiceStatusFilter: InvoiceStatusFilter;
  /** Of a picked customer; a typed name alone has no id. */
  readonly invoiceCustomerFilterId: string;
  readonly invoiceCustomerFilterText: string;
  /** What the server has found, and for which search: invoices may be known to it by texts that no row carries. */
  readonly serverHits: { readonly query: string; readonly ids: ReadonlySet<string> } | null;
}

const NO_CUSTOMER = { invoiceCustomerFilterId: '', invoiceCustomerFilterText: '' };

export const invoiceSlice: ListSlice<InvoiceListState> = {
  id: 'invoices',
  first: (opening) => ({ ...NO_CUSTOMER, invoiceStatusFilter: firstFilter(opening) ?? 'all', serverHits: null }),
  follow(_state, now, before) {
    if (!isReopened(now, before, 'initialInvoiceStatusFilter', 'focusId')) return {};
    // No filter of an earlier visit may hide the invoices that somebody wants to see.
    if (now.props.focusId?.trim() || isNewVisit(now, before)) {
      return { ...NO_CUSTOMER, invoiceStatusFilter: firstFilter(now) ?? 'all' };
    }
    const filter = firstFilter(now);
    const isAskedFor = filter !== 'all' || filter !== firstFilter(before);
    return {
      ...(!now.flags.isInvoicesEndpoint && NO_CUSTOMER),
      ...(filter && isAskedFor && { invoiceStatusFilter: filter }),
    };
  },
};

function firstFilter({ props }: ListOpening): InvoiceStatusFilter | undefined {
  return (['all', 'unpaid', 'paid'] as const).find((filter) => filter === props.initialInvoiceStatusFilter);
}
