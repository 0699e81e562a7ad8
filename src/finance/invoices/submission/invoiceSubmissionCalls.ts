import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';

import {
  buildInvoiceSubmissionRequest,
  type InvoiceFollowUp,
  type InvoiceSubmission,
  type InvoiceSubmissionDraft,
  readInvoiceSubmission,
} from './invoiceSubmission';

/** All calls return the current submission, or null if the answer doesn't contain one. */
type Answer = Promise<InvoiceSubmission | null>;

export async function loadInvoiceSubmission(token: string, invoiceId: string): Answer {
  return readInvoiceSubmission(await fetchAuthedResource(apiPath`/invoices/${invoiceId}/submission`, token));
}

/** The form for a new invoice passes no `followUpOn`, because it has no such field. */
export async function saveInvoiceSubmission(
  token: string,
  invoiceId: string,
  fields: InvoiceSubmissionDraft,
  followUpOn?: string,
): Answer {
  const body = buildInvoiceSubmissionRequest(fields);
  return readInvoiceSubmission(
    await mutateAuthedResource(
      'PUT',
      apiPath`/invoices/${invoiceId}/submission`,
      token,
      followUpOn === undefined ? body : { ...body, follow_up_on: followUpOn || null },
    ),
  );
}

export async function saveDocumentSubmission(
  token: string,
  invoiceId: string,
  routeDocumentId: string,
  submittedOn: string,
): Answer {
  return readInvoiceSubmission(
    await mutateAuthedResource('PUT', apiPath`/invoices/${invoiceId}/documents/${routeDocumentId}`, token, {
      submitted_on: submittedOn || null,
    }),
  );
}

export async function saveInvoiceFollowUp(token: string, invoiceId: string, followUp: InvoiceFollowUp): Answer {
  const { note, nextFollowUpOn, contactedOn } = followUp;
  return readInvoiceSubmission(
    await mutateAuthedResource('POST', apiPath`/invoices/${invoiceId}/follow-up`, token, {
      note,
      next_follow_up_on: nextFollowUpOn,
      contacted_on: contactedOn || null,
    }),
  );
}
