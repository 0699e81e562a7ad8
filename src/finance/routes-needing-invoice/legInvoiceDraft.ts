import { businessDay } from '@/core/time/businessTime';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

/** The window for several invoices also uses the currency and date of this draft. */
export type LegInvoiceDraft = Required<ManualInvoiceDraft>;

/** The result of the last save, shown above the list. */
export interface SaveNotice {
  readonly kind: 'success' | 'error';
  readonly message: string;
}

export const NOTHING_SAVED_MESSAGE = 'Nothing was saved.';

export function createLegInvoiceDraft(): LegInvoiceDraft {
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
