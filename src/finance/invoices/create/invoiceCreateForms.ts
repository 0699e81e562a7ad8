import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';
import { recordForms } from '@/resource-list/forms/recordForms';

import { emptyInvoiceSubmissionDraft, type InvoiceSubmissionDraft } from '../submission/submission';

/** An invoice as the list's form holds it, with what says how it was delivered. */
export interface InvoiceCreateDraft extends Required<ManualInvoiceDraft>, InvoiceSubmissionDraft {
  readonly route_id: string;
  /** As the picker shows the route. */
  readonly route_text: string;
}

export const invoiceCreateForms = recordForms<InvoiceCreateDraft>('invoiceCreate', {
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
