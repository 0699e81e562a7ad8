import type { ListSlice, OpenListSetup } from '@/resource-list/contract/openList';
import { isListReopened } from '@/resource-list/engine/isListReopened';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export type InvoiceStatusFilter = 'all' | 'unpaid' | 'paid' | 'not_submitted' | 'submitted' | 'follow_up_due';

export interface InvoiceListState {
  readonly invoiceStatusFilter: InvoiceStatusFilter;
  /** Id of the chosen customer. Empty if the user has only typed a name. */
  readonly invoiceCustomerFilterId: string;
  readonly invoiceCustomerFilterText: string;
  /** The server's search results for `query`. They include invoices that match by a text which isn't in their row. */
  readonly serverHits: { readonly query: string; readonly ids: ReadonlySet<string> } | null;
}

const NO_CUSTOMER = { invoiceCustomerFilterId: '', invoiceCustomerFilterText: '' };

export const invoiceSlice: ListSlice<InvoiceListState> = {
  id: 'invoices',
  createInitialState: (opening) => ({
    ...NO_CUSTOMER,
    invoiceStatusFilter: firstFilter(opening) ?? 'all',
    serverHits: null,
  }),
  follow(_state, now, before) {
    if (!isListReopened(now, before, 'initialInvoiceStatusFilter', 'focusId')) return {};
    // Filters of an earlier visit must not hide the invoice that a link opens.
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

function firstFilter({ props }: OpenListSetup): InvoiceStatusFilter | undefined {
  return (['all', 'unpaid', 'paid'] as const).find((filter) => filter === props.initialInvoiceStatusFilter);
}
