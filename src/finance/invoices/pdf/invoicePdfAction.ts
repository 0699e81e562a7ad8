import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice } from '@/resource-list/contract/openList';

import { readInvoiceId } from '../list/invoiceId';

export interface InvoicePdfState {
  /** Adds 18% VAT to the TZS amount in the PDF. The saved invoice doesn't change. */
  readonly includesVat: boolean;
  /** Id of the invoice whose PDF is being made, or empty. */
  readonly preparing: string;
}

export const invoicePdfSlice: ListSlice<InvoicePdfState> = {
  id: 'invoicePdf',
  createInitialState: () => ({ includesVat: false, preparing: '' }),
};

export const exportProfessionalInvoicePdf: RowAction = async (list, invoice) => {
  const invoiceId = readInvoiceId(invoice);
  const { token } = list.getSetup().session;
  const { includesVat, preparing } = list.read(invoicePdfSlice);
  if (!token || !invoiceId || preparing) return;
  list.write(invoicePdfSlice, { preparing: invoiceId });
  try {
    const { exportInvoicePdf } = await import('./exportInvoicePdf');
    await exportInvoicePdf(token, invoice, { invoiceId, includeVat18: includesVat });
  } catch (error) {
    void showAlert('Export failed', parseApiError(error, 'Could not create invoice PDF.'));
  } finally {
    list.write(invoicePdfSlice, { preparing: '' });
  }
};
