import { readableAmount } from '@/core/money/amounts';
import { invoiceMoneyInBrief } from '@/records/invoices/invoiceMoney';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { invoiceSubtitle } from '@/resource-list/labels/invoiceSubtitle';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { exportProfessionalInvoicePdf, invoicePdfSlice } from '../pdf/invoicePdfAction';
import { completeInvoice } from './invoiceDetail';
import { readInvoiceId } from './invoiceId';
import { OverdueLine } from './OverdueLine';

const subtitle = invoiceSubtitle(invoiceMoneyInBrief);

const InvoiceDetails = lazyPart(async () => (await import('./InvoiceDetails')).InvoiceDetails);

export const invoiceCard: CardPlaces = {
  header: (invoice, list) => ({
    amountAfterPrimary: invoiceTotal(invoice),
    actions: [pdfAction(invoice, list)],
    secondary: subtitle(invoice),
    // The details tell what the other currency's column holds.
    meta: '',
  }),
  buttons: 1,
  note: OverdueLine,
  details: InvoiceDetails,
  onOpen: (invoice, list) => void completeInvoice(list, invoice),
};

function pdfAction(invoice: Row, list: OpenList): CardAction {
  const isPreparing = list.read(invoicePdfSlice).preparing === readInvoiceId(invoice);
  return {
    name: 'pdf',
    run: exportProfessionalInvoicePdf,
    label: isPreparing ? 'PDF…' : 'Invoice PDF',
    disabled: isPreparing,
    keepsCard: true,
  };
}

function invoiceTotal(invoice: Row): string {
  const { total_amount, total_amount_usd } = invoice;
  const isKnown = [total_amount, total_amount_usd].some((amount) => readableAmount(amount) !== 0);
  return isKnown ? invoiceMoneyInBrief(invoice, total_amount, total_amount_usd) : '';
}
