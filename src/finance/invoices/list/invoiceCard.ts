import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { invoiceActionSlice } from './invoiceActionSlice';
import { completeInvoice } from './invoiceDetail';
import { OverdueLine } from './OverdueLine';

const ID = fieldList('id', 'invoice_id', 'uuid');

export const invoiceCard: CardPlaces = {
  header: (invoice, list) => ({ actions: invoiceActions(invoice, list) }),
  note: OverdueLine,
  onOpen: (invoice, list) => void completeInvoice(list, invoice),
};

function invoiceActions(invoice: Row, list: OpenList): readonly CardAction[] {
  const { selectedInvoiceIds, invoiceMutating, invoicePdfExportingId } = list.read(invoiceActionSlice);
  const id = firstPresentText(invoice, ID);
  const isPrinting = id !== '' && id === invoicePdfExportingId;
  const pdf: CardAction = {
    name: 'exportProfessionalInvoicePdf',
    label: isPrinting ? 'PDF…' : 'Invoice PDF',
    disabled: isPrinting || invoiceMutating,
  };
  if (!id || !isUnpaidInvoiceRow(invoice)) return [pdf];
  const pay: CardAction = { name: 'openInvoicePayment', label: 'Pay', disabled: invoiceMutating };
  const select: CardAction = {
    name: 'toggleInvoiceSelected',
    label: selectedInvoiceIds.has(id) ? 'Unselect' : 'Select',
  };
  return list.opening().rights.canMutate ? [pay, select, pdf] : [select, pdf];
}
