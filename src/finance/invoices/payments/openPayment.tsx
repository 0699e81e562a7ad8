import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { showAlert } from '@/platform/dialogs';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import { checkUnconfirmedPayment, loadInvoice } from '@/records/invoices/payments/bookInvoicePayment';
import { isSyntheticPayment } from '@/records/invoices/payments/paymentLines';
import type { ReloadHandler, RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { readInvoiceId } from '../list/invoiceId';
import { buildBookedPaymentDraft } from './bookedPayment';
import {
  buildInvoicePaymentContext,
  formatInitialAmounts,
  isInvoiceRateMissing,
  needsFullInvoice,
  payableAmounts,
} from './paymentAmounts';
import { createInitialPaymentSource } from './paymentSource';
import {
  closeInvoicePayment,
  createInvoiceReloader,
  EMPTY_INVOICE_PAYMENT,
  earlierPaymentMessage,
  invoicePaymentForms,
  paymentWindowGuard,
} from './savePayment';

const InvoicePaymentWindow = createLazyComponent(
  async () => (await import('./InvoicePaymentWindow')).InvoicePaymentWindow,
);

const NAMES = ['bankAccounts', 'suppliers'] as const;
const NUMBER = fieldList('invoice_number', 'order_number');

function nameOf(invoice: Row): string {
  return joinFilled([firstFilledText(invoice, NUMBER), readInvoiceCustomerName(invoice)], ' · ');
}

function showWindow(list: OpenList, formId: string, reload: ReloadHandler) {
  // Gives the form a new key, so that a new payment isn't taken for a retry of the last one.
  invoicePaymentForms.getForm(list, formId).closeAndReset();
  list.openDialog(<InvoicePaymentWindow formId={formId} payAgain={openInvoicePayment} reload={reload} />);
  return paymentWindowGuard.enter();
}

/** Opens the payment window, filled with the invoice's unpaid amount. */
export const openInvoicePayment: RowAction = async (list, invoice, reload) => {
  const { token } = list.getSetup().session;
  const id = readInvoiceId(invoice);
  if (!token || !id) return;
  if (!isUnpaidInvoiceRow(invoice)) {
    void showAlert('Already paid', 'This invoice is already paid.');
    return;
  }
  void loadReferenceLists(list, NAMES, { priority: true, forced: true });
  let window = showWindow(list, id, reload);
  try {
    const earlier = await checkUnconfirmedPayment(token, id);
    if (earlier) {
      if (window.current) closeInvoicePayment(list, id);
      void createInvoiceReloader(list, id, reload)();
      await showAlert(...earlierPaymentMessage(earlier));
      window = showWindow(list, id, reload);
    }
    const isWhole = !earlier && !needsFullInvoice(invoice);
    const whole = isWhole ? invoice : await wholeInvoice(token, id, invoice);
    if (!window.current) return;
    const payable = payableAmounts(whole);
    if (payable.tzs > 0 || payable.usd > 0) {
      const basis = buildInvoicePaymentContext(whole, payable);
      const draft = {
        ...EMPTY_INVOICE_PAYMENT,
        ...createInitialPaymentSource(),
        ...formatInitialAmounts(basis),
        invoiceId: id,
        invoiceName: nameOf(invoice),
        basis,
      };
      invoicePaymentForms.getForm(list, id).open(draft);
      return;
    }
    closeInvoicePayment(list, id);
    if (!earlier) void showAlert('Nothing to pay', 'This invoice has no unpaid balance.');
  } catch (error) {
    if (!window.current) return;
    closeInvoicePayment(list, id);
    void showAlert('Invoice', parseApiError(error, 'Could not load full invoice details.'));
  }
};

/** If the invoice can't be loaded, its row is enough as long as it has an unpaid amount. */
async function wholeInvoice(token: string, id: string, row: Row): Promise<Row> {
  const { tzs, usd } = payableAmounts(row);
  try {
    return { ...row, ...(await loadInvoice(token, id)) };
  } catch (error) {
    if (tzs > 0 || usd > 0) return row;
    throw error;
  }
}

export async function openInvoicePaymentEdit(
  list: OpenList,
  invoice: Row,
  payment: Row,
  reload: ReloadHandler = list.reload,
): Promise<void> {
  const { token } = list.getSetup().session;
  const [invoiceId, paymentId] = [readInvoiceId(invoice), fieldText(payment.id)];
  if (!token || !invoiceId || !paymentId || isSyntheticPayment(payment)) return;
  const window = showWindow(list, paymentId, reload);
  const [whole] = await Promise.all([
    isInvoiceRateMissing(invoice, amountOrZero(payment.amount_paid_usd))
      ? loadInvoice(token, invoiceId).catch(() => invoice)
      : invoice,
    loadReferenceLists(list, NAMES, { priority: true }),
  ]);
  if (!window.current) return;
  invoicePaymentForms.getForm(list, paymentId).open({
    ...buildBookedPaymentDraft(list, { invoice_type: invoice.invoice_type, ...whole }, payment),
    invoiceId,
    invoiceName: nameOf(invoice),
    paymentId,
    file: null,
  });
}
