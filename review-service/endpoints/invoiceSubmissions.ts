/*
 * Shows and records when an invoice and its documents were submitted, and the follow-up contacts
 * after that. The facts live in two places: dates on the invoice itself, and the remaining notes
 * in a map keyed by invoice id. Each handler reads its fields and passes answerWith a function
 * that returns only what changes. answerWith merges and stores both parts, then builds the same
 * reply for every path.
 */
import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';

import { type Call, endpoints, reply } from '../call';
import { day, known, optional, orElse, readFields, recordAt, text, unchanged } from '../fields';
import { type InvoiceSubmission, NOTHING_NOTED } from '../records/invoiceSubmissions';
import type { Invoice } from '../records/invoices';

export const invoiceSubmissionEndpoints = endpoints()
  .get('/invoices/:id/submission', (call) => answerWith(call, () => ({})))
  .put('/invoices/:id/submission', async (call) => {
    const sent = await readFields(call, {
      invoice_submitted_on: optional(day),
      documents_submitted_on: optional(day),
      follow_up_on: unchanged(optional(day)),
      recipient: orElse(text, ''),
      method: orElse(text, ''),
      reference: orElse(text, ''),
      attachment_name: orElse(text, ''),
    });
    // What remains in days belongs to the invoice, and the texts belong to the notes.
    const { recipient, method, reference, attachment_name: attachmentName, ...days } = sent;
    // An undefined follow_up_on would overwrite the stored one when answerWith spreads the change,
    // so the days go through known first.
    return answerWith(call, () => ({ invoice: known(days), notes: { recipient, method, reference, attachmentName } }));
  })
  .put('/invoices/:id/documents/:documentId', async (call) => {
    const { submitted_on } = await readFields(call, { submitted_on: optional(day) });
    // answerWith merges only the top level, so the other documents' dates must be copied here or
    // they would be lost.
    return answerWith(call, ({ documentDates }) => ({
      notes: { documentDates: { ...documentDates, [call.req.param('documentId')]: submitted_on } },
    }));
  })
  .post('/invoices/:id/follow-up', async (call) => {
    const { next_follow_up_on, contacted_on, note } = await readFields(call, {
      next_follow_up_on: day,
      contacted_on: optional(day),
      note: orElse(text, ''),
    });
    const contact = { contactedAt: contacted_on ?? '', note, nextFollowUpOn: next_follow_up_on };
    // The new contact goes first because the reply takes its note from history[0].
    return answerWith(call, ({ history }) => ({
      invoice: { follow_up_on: next_follow_up_on, follow_up_contacted_on: contacted_on },
      notes: { history: [contact, ...history] },
    }));
  });

interface Change {
  readonly invoice?: Partial<Invoice>;
  readonly notes?: Partial<InvoiceSubmission>;
}

/**
 * The function receives the stored notes, so a change can build on them. Reading passes an empty
 * change, which stores equal copies.
 */
function answerWith(call: Call, change: (notes: InvoiceSubmission) => Change) {
  const { invoices, invoiceSubmissions, routes } = call.var.side.records;
  const before = recordAt(call, invoices, 'invoice');
  const known = invoiceSubmissions.get(before.id) ?? NOTHING_NOTED;
  const changed = change(known);
  const invoice = { ...before, ...changed.invoice };
  // Merging into a new object leaves the shared NOTHING_NOTED as it is.
  const notes = { ...known, ...changed.notes };
  invoices[invoices.indexOf(before)] = invoice;
  invoiceSubmissions.set(invoice.id, notes);

  // The dates are kept out of the reply's top level and are shown with their document instead.
  const { documentDates, ...facts } = notes;
  // The only document is the route's delivery note, whose id is the route's id. A date saved under
  // another id is stored but not listed, and without a route the list is empty.
  const route = routes.find(({ id }) => id === invoice.route_id);
  return reply(call, {
    ...facts,
    invoiceSubmittedOn: invoice.invoice_submitted_on ?? null,
    documentsSubmittedOn: invoice.documents_submitted_on ?? null,
    followUpOn: invoice.follow_up_on ?? null,
    contactedOn: invoice.follow_up_contacted_on ?? null,
    label: invoiceSubmissionBadge({ ...invoice }),
    note: notes.history[0]?.note ?? '',
    reminderWarning: '',
    documents: route
      ? [
          {
            routeDocumentId: route.id,
            label: `Delivery note ${route.trip_number}`,
            submittedOn: documentDates[route.id] ?? null,
          },
        ]
      : [],
  });
}
