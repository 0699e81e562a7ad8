import type { ListOpening, ListSlice } from '@/resource-list/contract/openList';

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
    const hasNewFilter = now.props.initialInvoiceStatusFilter !== before.props.initialInvoiceStatusFilter;
    const filter = hasNewFilter ? firstFilter(now) : undefined;
    return {
      ...(!now.flags.isInvoicesEndpoint && NO_CUSTOMER),
      ...(filter && { invoiceStatusFilter: filter }),
    };
  },
};

function firstFilter({ props }: ListOpening): InvoiceStatusFilter | undefined {
  return (['all', 'unpaid', 'paid'] as const).find((filter) => filter === props.initialInvoiceStatusFilter);
}
