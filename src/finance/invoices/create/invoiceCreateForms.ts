import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';
import { createRecordForms } from '@/resource-list/forms/recordForms';

import { emptyInvoiceSubmissionDraft, type InvoiceSubmissionDraft } from '../submission/invoiceSubmission';

/** The form for a new invoice, including how the invoice was delivered to the customer. */
export interface InvoiceCreateDraft extends Required<ManualInvoiceDraft>, InvoiceSubmissionDraft {
  readonly route_id: string;
  /** The text that the picker shows for the route. */
  readonly route_text: string;
}

export const invoiceCreateForms = createRecordForms<InvoiceCreateDraft>('invoiceCreate', {
  ...emptyInvoiceSubmissionDraft,
  route_id: '',
  route_text: '',
  invoice_person: '',
  invoice_person_label: '',
  invoice_number: '',
  amount: '',
  amount_tzs: '',
  invoice_date: '',
  invoice_type: 'tzs',
  quantity: '',
  rate: '',
});
