import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

export type RouteInvoiceDraft = Required<ManualInvoiceDraft>;

export const EMPTY_ROUTE_INVOICE_DRAFT: RouteInvoiceDraft = {
  invoice_person: '',
  invoice_person_label: '',
  invoice_number: '',
  invoice_date: '',
  invoice_type: 'tzs',
  amount: '',
  amount_tzs: '',
  quantity: '',
  rate: '',
};
