import { apiPath } from '@/core/http/apiPath';
import { fieldText } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { validateInvoiceFields } from '@/records/invoices/new-invoices/manualInvoice';
import { invalidateRoutesWithoutInvoiceCache } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { toggledStatus } from '@/records/toggledStatus';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { readDraftFieldText } from '@/resource-list/forms/mergeDraftWithLatest';
import { createRecordForms } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { readInvoiceId } from '../list/invoiceId';
import { deleteInvoice, updateInvoice, updateInvoiceStatus } from './invoiceCalls';
import { buildInvoiceEditDraft, buildInvoiceEditRequest, type InvoiceEditDraft } from './invoiceEdit';

export const invoiceEditForms = createRecordForms('invoiceEdits', buildInvoiceEditDraft({}));

/** The form's fields by the names in the server's errors. */
const FIELD_NAMES = { total_amount: 'amount', total_amount_usd: 'amount' };

/** Formats a field's value for the message about a colleague's change. */
function formatInvoiceField(field: string, draft: InvoiceEditDraft): string | null {
  const text = readDraftFieldText(field, draft);
  if (text && field === 'amount') return `${draft.invoice_type.toUpperCase()} ${text}`;
  return text && field === 'amount_tzs' ? `TZS ${text}` : text;
}

export const startInvoiceEdit: RowAction = (list, invoice) => {
  const id = readInvoiceId(invoice);
  if (id) invoiceEditForms.getForm(list, id).open(buildInvoiceEditDraft(invoice));
};

export const saveInvoiceEdit: RowAction = (list, invoice, reload) => {
  const id = readInvoiceId(invoice);
  const form = invoiceEditForms.getForm(list, id);
  const { openedDraft, draft, isOpen } = form.state;
  if (!id || !isOpen) return;
  const errors = validateInvoiceFields(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct invoice form errors.');
    return;
  }
  const changes = buildInvoiceEditRequest(openedDraft, draft);
  void sendCorrection(list, changes, {
    form,
    reload,
    fieldNames: FIELD_NAMES,
    latest: async (token) =>
      buildInvoiceEditDraft(await loadLatestRow(token, apiPath`/invoices/${id}`, invoice, readInvoiceId)),
    groups: [['invoice_type', 'amount', 'amount_tzs']],
    valueText: formatInvoiceField,
    send: (token) => updateInvoice(token, id, changes),
    success: () => ['Success', 'Invoice updated successfully.'],
    failure: ['Update failed', 'Failed to update invoice.'],
  });
};

export const toggleInvoiceStatus: RowAction = (list, invoice, reload) => {
  const id = readInvoiceId(invoice);
  const status = toggledStatus(invoice);
  if (!id) return;
  void sendForm(list, {
    reload,
    send: (token) => updateInvoiceStatus(token, id, status),
    success: () => ['Success', `Invoice marked as ${status}.`],
    failure: ['Status update failed', 'Failed to update invoice status.'],
  });
};

export const confirmAndDeleteInvoice: RowAction = async (list, invoice, reload) => {
  const id = readInvoiceId(invoice);
  const number = fieldText(invoice.invoice_number);
  const question = number ? `Delete this invoice? (${number})` : 'Delete this invoice?';
  const options = { confirmText: 'Delete', destructive: true };
  if (!id || !(await confirmAction('Delete Invoice', question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => deleteInvoice(token, id),
    saved() {
      list.removeRows([id]);
      // The route of the deleted invoice needs an invoice again.
      invalidateRoutesWithoutInvoiceCache();
    },
    success: () => ['Success', 'Invoice deleted successfully.'],
    failure: ['Delete failed', 'Failed to delete invoice.'],
  });
};
