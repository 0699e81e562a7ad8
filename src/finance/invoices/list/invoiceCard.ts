import { readableAmount } from '@/core/money/amounts';
import { invoiceMoneyInBrief } from '@/records/invoices/invoiceMoney';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { isSending } from '@/resource-list/forms/sendForm';
import { invoiceSubtitle } from '@/resource-list/labels/invoiceSubtitle';
import { lazyAction } from '@/ui/lazy/lazyAction';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { exportProfessionalInvoicePdf, invoicePdfSlice } from '../pdf/invoicePdfAction';
import { completeInvoice } from './invoiceDetail';
import { readInvoiceId } from './invoiceId';
import { isInvoiceSelected, toggleInvoiceSelected } from './invoiceSelection';
import { OverdueLine } from './OverdueLine';

const subtitle = invoiceSubtitle(invoiceMoneyInBrief);

const openInvoicePayment = lazyAction(async () => (await import('../payments/openPayment')).openInvoicePayment);
const InvoiceDetails = lazyPart(async () => (await import('./InvoiceDetails')).InvoiceDetails);

export const invoiceCard: CardPlaces = {
  header: (invoice, list) => ({
    amountAfterPrimary: invoiceTotal(invoice),
    actions: [...paymentActions(invoice, list), pdfAction(invoice, list)],
    secondary: subtitle(invoice),
    // The details tell what the other currency's column holds.
    meta: '',
  }),
  buttons: 3,
  note: OverdueLine,
  details: InvoiceDetails,
  onOpen: (invoice, list) => void completeInvoice(list, invoice),
};

/** For whoever may write, on what can still be paid. */
function paymentActions(invoice: Row, list: OpenList): readonly CardAction[] {
  if (!list.opening().rights.canMutate || !isUnpaidInvoiceRow(invoice)) return [];
  const disabled = isSending(list);
  return [
    { name: 'pay', run: openInvoicePayment, label: 'Pay', disabled, keepsCard: true },
    {
      name: 'select',
      run: toggleInvoiceSelected,
      label: isInvoiceSelected(list, invoice) ? 'Unselect' : 'Select',
      keepsCard: true,
    },
  ];
}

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
