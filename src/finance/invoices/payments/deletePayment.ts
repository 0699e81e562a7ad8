import { fieldText } from '@/core/json/jsonRecord';
import { readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import { removeInvoicePayment } from '@/records/invoices/payments/bookInvoicePayment';
import type { Reload } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { sendForm } from '@/resource-list/forms/sendForm';

import { readInvoiceId } from '../list/invoiceId';
import { reloadWithInvoice } from './savePayment';

/** Deletes a payment. Screens other than the invoice list pass `reload` to reload their own data. */
export async function deleteInvoicePayment(
  list: OpenList,
  invoice: Row,
  paymentId: string,
  reload: Reload = reloadWithInvoice(list, readInvoiceId(invoice)),
): Promise<void> {
  const id = fieldText(paymentId);
  if (!id) return;
  const number = readInvoiceNumberOrId(invoice);
  await sendForm(list, {
    reload,
    send: (token) => removeInvoicePayment(token, readInvoiceId(invoice), id),
    success: () => ['Deleted', number ? `Removed payment on invoice ${number}.` : 'Removed payment.'],
    failure: ['Delete failed', 'Could not delete this payment.'],
  });
}
