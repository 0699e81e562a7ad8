/*
 * Submits an invoice and turns the outcome into the created record or an error, joining the
 * messages of all rejected fields into one.
 */
import { ApiRequestError } from '@/core/http/apiRequestError';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { submitManualInvoiceCreate } from '@/records/invoices/new-invoices/createInvoice';

/** Used with `sendOnce.book`. Returns the saved invoice, and throws if it wasn't saved. */
export async function saveInvoice(
  input: Parameters<typeof submitManualInvoiceCreate>[0],
): Promise<{ readonly record: JsonRecord }> {
  const result = await submitManualInvoiceCreate(input);
  if (result.ok) return { record: result.created };
  if (result.phase === 'validation') throw new Error(Object.values(result.fieldErrors).join(' '));
  // An unconfirmed write gets its own flagged error, so that a caller can tell it from a plain
  // failure.
  throw result.phase === 'unconfirmed'
    ? new ApiRequestError(result.message, { isUnconfirmedWrite: true })
    : new Error(result.message);
}
