import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import type { PickedDocument } from '@/platform/documentPicker';
import { formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import {
  type BookedPayment,
  bookInvoicePayment,
  correctInvoicePayment,
  loadInvoicePayment,
} from '@/records/invoices/payments/bookInvoicePayment';
import type { ReloadHandler, RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import { mergeDraftWithLatest } from '@/resource-list/forms/mergeDraftWithLatest';
import { createRecordForms, type RecordForm } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';

import { reloadInvoiceBalance } from '../list/invoiceDetail';
import { readInvoiceId } from '../list/invoiceId';
import { selectInvoices } from '../list/invoiceSelection';
import { invoiceSlice } from '../list/invoiceSlice';
import { buildBookedPaymentDraft, formatBookedPaymentField } from './bookedPayment';
import {
  buildInvoicePaymentContext,
  type InvoicePaymentContext,
  parseAmountsToPay,
  type TypedPaymentAmounts,
  validatePaymentAmounts,
} from './paymentAmounts';
import {
  buildPaymentSourceFields,
  createInitialPaymentSource,
  isVatIncludedInDeposit,
  PAYMENT_FIELD_NAMES,
  type PaymentSourceDraft,
  validatePaymentSource,
} from './paymentSource';

export interface InvoicePaymentDraft extends PaymentSourceDraft, TypedPaymentAmounts {
  readonly invoiceId: string;
  /** Number and customer of the invoice. */
  readonly invoiceName: string;
  /** Id of the payment that is edited. Empty for a new one. */
  readonly paymentId: string;
  readonly basis: InvoicePaymentContext;
  readonly file: PickedDocument | null;
}

export const EMPTY_INVOICE_PAYMENT: InvoicePaymentDraft = {
  ...createInitialPaymentSource(),
  invoiceId: '',
  invoiceName: '',
  paymentId: '',
  amount_paid: '',
  amount_paid_usd: '',
  basis: buildInvoicePaymentContext({}, { tzs: 0, usd: 0 }),
  file: null,
};

/** Forms by invoice id for new payments, and by payment id for edited ones. */
export const invoicePaymentForms = createRecordForms('invoicePayments', EMPTY_INVOICE_PAYMENT);

/** Ignores an invoice that finishes loading after its window was closed or replaced. */
export const paymentWindowGuard = createLatestRequestGuard();

export function closeInvoicePayment(list: OpenList, formId: string): void {
  paymentWindowGuard.close();
  invoicePaymentForms.getForm(list, formId).close();
  list.closeDialog();
}

/** If an earlier unconfirmed payment turns out to be saved, `payAgain` opens the window again with the new balance. */
export async function submitInvoicePayment(
  list: OpenList,
  formId: string,
  payAgain: RowAction,
  reload: ReloadHandler,
): Promise<void> {
  const form = invoicePaymentForms.getForm(list, formId);
  const { draft, isOpen } = form.state;
  if (!isOpen) return;
  const { invoiceId, invoiceName, paymentId, basis, file } = draft;
  const amounts = parseAmountsToPay(draft, basis);
  const missing = validatePaymentSource(draft);
  const wrong = validatePaymentAmounts(amounts);
  const [message] = Object.values(missing);
  form.showErrors({
    ...missing,
    ...(wrong && { [basis.currencyMode === 'usd' ? 'amount_paid_usd' : 'amount_paid']: wrong }),
  });
  if (message || wrong) {
    void showAlert(message ? 'Missing' : 'Invalid', message ?? wrong ?? undefined);
    return;
  }

  const reported: BookedPayment[] = [];
  await sendForm(list, {
    form,
    fieldNames: PAYMENT_FIELD_NAMES,
    reload: createInvoiceReloader(list, invoiceId, reload),
    async send(token, key): Promise<BookedPayment> {
      if (!paymentId) {
        return bookInvoicePayment(token, invoiceId, { fields: paymentFields(draft), file, form: key, invoiceName });
      }
      const corrected = await correctionOverLatest(list, form, token);
      // Sent even if empty, because the user may have cleared the description.
      const fields = { ...paymentFields(corrected), description: corrected.description.trim() };
      await correctInvoicePayment(token, invoiceId, paymentId, { fields, file });
      return { amounts, isEarlier: false };
    },
    saved(booked) {
      reported.push(booked);
      showUnpaidInvoices(list);
    },
    failure: ['Payment failed', 'Could not record payment.'],
  });
  const [booked] = reported;
  if (!booked?.isEarlier) {
    if (booked) void showAlert('Success', paymentId ? 'Payment updated.' : 'Payment recorded.');
    return;
  }
  // Wait until the user has closed this message, because the payment window would take the focus from it.
  await showAlert(...earlierPaymentMessage(booked));
  // Nothing new was paid. The user sees the new balance and decides whether to pay the rest.
  payTheRest(list, invoiceId, payAgain, reload);
}

function paymentFields(draft: InvoicePaymentDraft): JsonRecord {
  const { tzs, usd } = parseAmountsToPay(draft, draft.basis);
  return {
    ...buildPaymentSourceFields(draft),
    include_vat_on_bank_deposit: isVatIncludedInDeposit(draft),
    amount_paid: tzs,
    amount_paid_usd: usd,
  };
}

async function correctionOverLatest(
  list: OpenList,
  form: RecordForm<InvoicePaymentDraft>,
  token: string,
): Promise<InvoicePaymentDraft> {
  const { openedDraft } = form.state;
  const { invoice, payment } = await loadInvoicePayment(token, openedDraft.invoiceId, openedDraft.paymentId);
  return mergeDraftWithLatest<InvoicePaymentDraft>(
    form,
    { ...openedDraft, ...buildBookedPaymentDraft(list, invoice, payment) },
    {
      valueText: formatBookedPaymentField,
      groups: [
        ['payment_type_id', 'account', 'supplier'],
        ['amount_paid', 'amount_paid_usd'],
      ],
    },
  );
}

function payTheRest(list: OpenList, invoiceId: string, payAgain: RowAction, reload: ReloadHandler): void {
  const now = list.rows('loaded').find((invoice) => readInvoiceId(invoice) === invoiceId);
  if (now && isUnpaidInvoiceRow(now)) payAgain(list, now, reload);
}

/** After an unconfirmed payment is settled, opens the window again with the amount that is still unpaid. */
export async function reopenInvoicePayment(
  list: OpenList,
  invoiceId: string,
  payAgain: RowAction,
  reload: ReloadHandler,
): Promise<void> {
  closeInvoicePayment(list, invoiceId);
  await createInvoiceReloader(list, invoiceId, reload)();
  payTheRest(list, invoiceId, payAgain, reload);
}

export function earlierPaymentMessage(
  { amounts }: BookedPayment,
  invoiceNo = '',
): readonly [title: string, message: string] {
  const paid = formatInvoiceDualBalancePair(amounts);
  const what = invoiceNo ? `${paid} on invoice ${invoiceNo}` : paid;
  return ['Recorded once', `The payment of ${what} had already been saved. No second payment was recorded.`];
}

/** After every payment, shows the unpaid invoices, which the user will want to continue with. */
export function showUnpaidInvoices(list: OpenList): void {
  paymentWindowGuard.close();
  list.closeDialog();
  list.write(invoiceSlice, { invoiceStatusFilter: 'unpaid' });
  selectInvoices(list, []);
}

/** Reloads the list for the balances, and the invoice itself for its payments. */
export function createInvoiceReloader(
  list: OpenList,
  invoiceId: string,
  reload: ReloadHandler = list.reload,
): ReloadHandler {
  return async () => {
    await reload();
    await reloadInvoiceBalance(list, invoiceId);
  };
}
