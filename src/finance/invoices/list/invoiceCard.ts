import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { invoiceMoneyInBrief } from '@/records/invoices/invoiceMoney';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { isRowOpen } from '@/resource-list/engine/rowDetails';
import { rowIdOf } from '@/resource-list/engine/rowId';
import { invoiceSubtitle } from '@/resource-list/labels/invoiceSubtitle';

import { invoiceActionSlice } from './invoiceActionSlice';
import { completeInvoice } from './invoiceDetail';
import { OverdueLine } from './OverdueLine';

const ID = fieldList('id', 'invoice_id', 'uuid');

const subtitle = invoiceSubtitle(invoiceMoneyInBrief);

export const invoiceCard: CardPlaces = {
  header: (invoice, list) => ({
    amountAfterPrimary: invoiceTotal(invoice),
    // What the other currency's column holds is told with the details.
    ...(isRowOpen(list, rowIdOf(list, invoice))
      ? { alwaysShowMeta: true }
      : { secondary: subtitle(invoice), meta: '' }),
    actions: invoiceActions(invoice, list),
  }),
  note: OverdueLine,
  onOpen: (invoice, list) => void completeInvoice(list, invoice),
};

function invoiceTotal(invoice: Row): string {
  const { total_amount, total_amount_usd } = invoice;
  const isKnown = [total_amount, total_amount_usd].some((amount) => readableAmount(amount) !== 0);
  return isKnown ? invoiceMoneyInBrief(invoice, total_amount, total_amount_usd) : '';
}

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
