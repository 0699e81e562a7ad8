import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

import type { InvoiceSubmissionDraft } from '../submission/invoiceSubmission';
import { saveInvoiceSubmission } from '../submission/invoiceSubmissionCalls';

/** The summary that the user confirms before the invoice is saved. */
export function invoiceReviewText(draft: ManualInvoiceDraft): string {
  return [
    `Issuing Registration Name: ${draft.invoice_person_label?.trim() || '—'}`,
    `Invoice number: ${draft.invoice_number.trim() || '—'}`,
    `Date: ${draft.invoice_date.trim() || '—'}`,
    `Currency: ${draft.invoice_type.toUpperCase()}`,
    `Quantity: ${draft.quantity?.trim() || 'blank'}`,
    `Rate: ${draft.rate?.trim() || 'blank'}`,
    `Total: ${draft.amount.trim() || '—'}`,
    'Saving records the invoice only. It does not record a receipt or payment.',
  ].join('\n');
}

/** Saves how a new invoice was delivered, if the user has filled in any of these fields. */
export async function saveSubmissionOfNewInvoice(
  token: string,
  created: JsonRecord,
  fields: InvoiceSubmissionDraft,
): Promise<void> {
  const id = fieldText(created.id);
  const isOnServer = id !== '' && !id.startsWith('local-');
  if (isOnServer && Object.values(fields).some((text) => text.trim() !== '')) {
    await saveInvoiceSubmission(token, id, fields);
  }
}
