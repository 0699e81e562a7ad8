import type { ExportVatTest, InvoiceExportVatMode } from '@/reports/invoices/invoiceListSheet';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { isListReopened } from '@/resource-list/engine/isListReopened';

import { readInvoiceId } from '../list/invoiceId';
import { invoiceSelectionSlice } from '../list/invoiceSelection';
import { invoiceSlice } from '../list/invoiceSlice';

interface ExportVatState {
  readonly invoiceExportVatMode: InvoiceExportVatMode;
}

export const NO_INVOICE_EXPORT_VAT: ExportVatState = { invoiceExportVatMode: 'none' };

/** Which unpaid invoices are exported with 18% VAT. Any other status filter turns this off. */
export const invoiceExportVatSlice: ListSlice<ExportVatState> = {
  id: 'invoiceExportVat',
  createInitialState: () => NO_INVOICE_EXPORT_VAT,
  follow: (_state, now, before) =>
    isListReopened(now, before, 'initialInvoiceStatusFilter', 'focusId') ? NO_INVOICE_EXPORT_VAT : {},
};

export function getInvoiceExportVatMode(list: OpenList): InvoiceExportVatMode {
  const isUnpaid = list.read(invoiceSlice).invoiceStatusFilter === 'unpaid';
  return isUnpaid ? list.read(invoiceExportVatSlice).invoiceExportVatMode : 'none';
}

/** Remembers the current selection, so that selecting other invoices doesn't change a running export. */
export function createInvoiceExportVatCheck(list: OpenList): ExportVatTest {
  const mode = getInvoiceExportVatMode(list);
  if (mode === 'none') return null;
  const { invoiceSelection } = list.read(invoiceSelectionSlice);
  return mode === 'all_unpaid_tzs' ? () => true : (invoice) => invoiceSelection.has(readInvoiceId(invoice));
}
