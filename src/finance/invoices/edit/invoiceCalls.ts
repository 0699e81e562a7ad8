import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';

export function updateInvoice(token: string, invoiceId: string, changes: JsonRecord): Promise<unknown> {
  return mutateAuthedResource('PUT', apiPath`/invoices/${invoiceId}`, token, changes);
}

export function updateInvoiceStatus(token: string, invoiceId: string, status: 'open' | 'paid'): Promise<unknown> {
  return mutateAuthedResource('PUT', apiPath`/invoices/${invoiceId}`, token, { status });
}

export function deleteInvoice(token: string, invoiceId: string): Promise<unknown> {
  return mutateAuthedResource('DELETE', apiPath`/invoices/${invoiceId}`, token);
}
