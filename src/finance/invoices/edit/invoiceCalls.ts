import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';

import { type InvoiceEditDraft, invoiceEditRequest } from './invoiceEdit';

export function updateInvoice(token: string, invoiceId: string, draft: InvoiceEditDraft): Promise<unknown> {
  return mutateAuthedResource('PUT', apiPath`/invoices/${invoiceId}`, token, invoiceEditRequest(draft));
}

export function setInvoiceStatus(token: string, invoiceId: string, status: 'open' | 'paid'): Promise<unknown> {
  return mutateAuthedResource('PUT', apiPath`/invoices/${invoiceId}`, token, { status });
}

export function deleteInvoice(token: string, invoiceId: string): Promise<unknown> {
  return mutateAuthedResource('DELETE', apiPath`/invoices/${invoiceId}`, token);
}
