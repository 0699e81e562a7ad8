import type { ListSlice } from '@/resource-list/contract/openList';

/** What is being done with invoices of the list just now. */
export interface InvoiceActionState {
  readonly selectedInvoiceIds: ReadonlySet<string>;
  /** An invoice is being paid or changed. */
  readonly invoiceMutating: boolean;
  /** Empty while none is being printed. */
  readonly invoicePdfExportingId: string;
}

export const invoiceActionSlice: ListSlice<InvoiceActionState> = {
  id: 'invoiceActions',
  first: () => ({ selectedInvoiceIds: new Set(), invoiceMutating: false, invoicePdfExportingId: '' }),
};
