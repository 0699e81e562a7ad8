import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import { checkUnconfirmedPayment, loadInvoice } from '@/records/invoices/payments/bookInvoicePayment';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { readInvoiceId } from '../list/invoiceId';
import { selectedUnpaidInvoices } from '../list/invoiceSelection';
import { batchPaymentForms, openBatchPaymentForm } from './batchPayment';
import { buildInvoiceBatchPayRow } from './batchPaymentLines';
import { needsFullInvoice } from './paymentAmounts';
import { earlierPaymentMessage, paymentWindowGuard } from './savePayment';

const BatchPaymentWindow = createLazyComponent(async () => (await import('./BatchPaymentWindow')).BatchPaymentWindow);

function showWindow(list: OpenList) {
  batchPaymentForms.getForm(list, NEW_RECORD_ID).closeAndReset();
  list.openDialog(<BatchPaymentWindow />);
  return paymentWindowGuard.enter();
}

/** Opens the payment window for all selected unpaid invoices, filled with their unpaid amounts. */
export async function openInvoiceBatchPayment(list: OpenList): Promise<void> {
  const { token } = list.getSetup().session;
  const invoices = selectedUnpaidInvoices(list);
  if (!token) return;
  if (invoices.length === 0) {
    void showAlert('No invoices selected', 'Select one or more unpaid invoices first.');
    return;
  }
  void loadReferenceLists(list, ['bankAccounts', 'suppliers'], { priority: true, forced: true });
  let window = showWindow(list);
  try {
    const looked = await Promise.all(invoices.map((invoice) => lookUp(token, invoice)));
    if (!window.current) return;
    const told = looked.flatMap(({ whole, earlier }) =>
      earlier ? [earlierPaymentMessage(earlier, buildInvoiceBatchPayRow(whole).invoiceNo)] : [],
    );
    if (told.length > 0) {
      list.closeDialog();
      void list.reload();
      for (const text of told) await showAlert(...text);
      window = showWindow(list);
    }
    const rows = looked.map(({ whole }) => buildInvoiceBatchPayRow(whole)).filter(({ tzs, usd }) => tzs > 0 || usd > 0);
    if (rows.length > 0) return openBatchPaymentForm(list, rows);
    list.closeDialog();
    void showAlert('Nothing to pay', 'Selected invoices have no unpaid balance.');
  } catch (error) {
    if (!window.current) return;
    list.closeDialog();
    void showAlert('Invoice', parseApiError(error, 'Could not load full invoice details.'));
  }
}

/** Loads the invoice if its row has no clear balance, or if an earlier unconfirmed payment turns out to be saved. */
async function lookUp(token: string, invoice: Row) {
  const id = readInvoiceId(invoice);
  const earlier = await checkUnconfirmedPayment(token, id);
  const isStale = earlier !== null || needsFullInvoice(invoice);
  return { earlier, whole: isStale ? { ...invoice, ...(await loadInvoice(token, id)) } : invoice };
}
