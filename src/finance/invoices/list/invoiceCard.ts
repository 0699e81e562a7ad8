import { amountOrZero } from '@/core/money/amounts';
import { formatAmountInInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { invoiceUnpaidOverdueDays, isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { isSending } from '@/resource-list/forms/sendForm';
import { formatInvoiceFacts, invoiceUnpaid } from '@/resource-list/labels/invoiceSubtitle';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { lazyAction } from '@/ui/lazy/lazyAction';

import { exportProfessionalInvoicePdf, invoicePdfSlice } from '../pdf/invoicePdfAction';
import { loadMissingInvoiceDetails } from './invoiceDetail';
import { readInvoiceId } from './invoiceId';
import { isInvoiceSelected, toggleInvoiceSelected } from './invoiceSelection';

const openInvoicePayment = lazyAction(async () => (await import('../payments/openPayment')).openInvoicePayment);
const InvoiceDetails = createLazyComponent(async () => (await import('./InvoiceDetails')).InvoiceDetails);

export const invoiceCard: CardDefinition = {
  header: (invoice, list) => ({
    subtitleAfterPrimary: overdueText(invoice),
    subtitleTone: 'bad',
    amountAfterPrimary: invoiceTotal(invoice),
    amountNote: invoiceUnpaid(invoice, formatAmountInInvoiceCurrency),
    isSelected: isInvoiceSelected(list, invoice),
    actions: [...paymentActions(invoice, list), pdfAction(invoice, list)],
    secondary: formatInvoiceFacts(invoice),
    // No `meta` line, because the open card shows the amounts in both currencies.
    meta: '',
  }),
  buttons: 3,
  details: InvoiceDetails,
  onOpen: (invoice, list) => void loadMissingInvoiceDetails(list, invoice),
};

/** Buttons for unpaid invoices. Users without the right to pay can also select them, to export them with VAT. */
function paymentActions(invoice: Row, list: OpenList): readonly CardAction[] {
  if (!isUnpaidInvoiceRow(invoice)) return [];
  const pay = { name: 'pay', run: openInvoicePayment, label: 'Pay', disabled: isSending(list), keepsCardState: true };
  return [
    ...(list.getSetup().rights.canMutate ? [pay] : []),
    {
      name: 'select',
      run: toggleInvoiceSelected,
      label: isInvoiceSelected(list, invoice) ? 'Unselect' : 'Select',
      keepsCardState: true,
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
    keepsCardState: true,
  };
}

function overdueText(invoice: Row): string {
  const days = invoiceUnpaidOverdueDays(invoice);
  return days === null ? '' : `Overdue: unpaid for ${days} days (more than 30 days)`;
}

function invoiceTotal(invoice: Row): string {
  const { total_amount, total_amount_usd } = invoice;
  const isKnown = [total_amount, total_amount_usd].some((amount) => amountOrZero(amount) !== 0);
  return isKnown ? formatAmountInInvoiceCurrency(invoice, total_amount, total_amount_usd) : '';
}
