import { fieldText } from '@/core/json/jsonRecord';
import { readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import { sendInvoicePaymentDeletion } from '@/records/invoices/payments/bookInvoicePayment';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { sendForm } from '@/resource-list/forms/sendForm';

import { readInvoiceId } from '../list/invoiceId';
import { createInvoiceReloader } from './savePayment';

/** Deletes a payment. Screens other than the invoice list pass `reload` to reload their own data. */
export async function deleteInvoicePayment(
  list: OpenList,
  invoice: Row,
  paymentId: string,
  reload: ReloadHandler = createInvoiceReloader(list, readInvoiceId(invoice)),
): Promise<void> {
  const id = fieldText(paymentId);
  if (!id) return;
  const number = readInvoiceNumberOrId(invoice);
  await sendForm(list, {
    reload,
    send: (token) => sendInvoicePaymentDeletion(token, readInvoiceId(invoice), id),
    success: () => ['Deleted', number ? `Removed payment on invoice ${number}.` : 'Removed payment.'],
    failure: ['Delete failed', 'Could not delete this payment.'],
  });
}
