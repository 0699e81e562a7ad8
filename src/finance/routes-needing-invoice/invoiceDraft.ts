import { businessDay } from '@/core/time/businessTime';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

/** What the form of one leg and the window for many share: both write in the same currency and for the same day. */
export type LegInvoiceDraft = Required<ManualInvoiceDraft>;

/** What the last save came to, above the list. */
export interface SaveNotice {
  readonly kind: 'success' | 'error';
  readonly message: string;
}

export const NOTHING_SAVED = 'Nothing was saved.';

export function emptyLegInvoice(): LegInvoiceDraft {
  return {
    invoice_person: '',
    invoice_person_label: '',
    invoice_number: '',
    invoice_date: businessDay(),
    invoice_type: 'tzs',
    amount: '',
    amount_tzs: '',
    quantity: '',
    rate: '',
  };
}
