import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { type InvoiceSubmission, NOTHING_NOTED } from '../records/invoiceSubmissions';
import type { Invoice } from '../records/invoices';

/** How invoices reach the customers, and who was asked for the money. */
export const invoiceSubmissionEndpoints = endpoints()
  .get('/invoices/:id/submission', (call) => answerWith(call, () => ({})))
  .put('/invoices/:id/submission', async (call) => {
    const body = await readBody(call);
    return answerWith(call, () => ({
      invoice: {
        invoice_submitted_on: textField(body, 'invoice_submitted_on') || null,
        documents_submitted_on: textField(body, 'documents_submitted_on') || null,
        ...('follow_up_on' in body && { follow_up_on: textField(body, 'follow_up_on') || null }),
      },
      notes: {
        recipient: textField(body, 'recipient'),
        method: textField(body, 'method'),
        reference: textField(body, 'reference'),
        attachmentName: textField(body, 'attachment_name'),
      },
    }));
  })
  .put('/invoices/:id/documents/:documentId', async (call) => {
    const submittedOn = textField(await readBody(call), 'submitted_on') || null;
    return answerWith(call, ({ documentDates }) => ({
      notes: { documentDates: { ...documentDates, [call.req.param('documentId')]: submittedOn } },
    }));
  })
  .post('/invoices/:id/follow-up', async (call) => {
    const body = await readBody(call);
    const [next, contacted] = [textField(body, 'next_follow_up_on'), textField(body, 'contacted_on')];
    if (!next) return refuseFields(call, { next_follow_up_on: 'The next follow-up date is required.' });
    const contact = { contactedAt: contacted, note: textField(body, 'note'), nextFollowUpOn: next };
    return answerWith(call, ({ history }) => ({
      invoice: { follow_up_on: next, follow_up_contacted_on: contacted || null },
      notes: { history: [contact, ...history] },
    }));
  });

interface Change {
  readonly invoice?: Partial<Invoice>;
  readonly notes?: Partial<InvoiceSubmission>;
}

function answerWith(call: Call, change: (notes: InvoiceSubmission) => Change) {
  const { invoices, invoiceSubmissions, routes } = call.var.side.records;
  const place = invoices.findIndex(({ id }) => id === call.req.param('id'));
  const before = invoices[place];
  if (!before) return refuse(call, 404, 'This invoice no longer exists.');
  const known = invoiceSubmissions.get(before.id) ?? NOTHING_NOTED;
  const changed = change(known);
  const invoice = { ...before, ...changed.invoice };
  const notes = { ...known, ...changed.notes };
  invoices[place] = invoice;
  invoiceSubmissions.set(invoice.id, notes);

  const { documentDates, ...facts } = notes;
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
