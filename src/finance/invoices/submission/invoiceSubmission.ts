import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';

export const INVOICE_SUBMISSION_METHODS = [
  { id: 'in_person', label: 'In person' },
  { id: 'email', label: 'Email' },
  { id: 'whatsapp', label: 'WhatsApp' },
  { id: 'courier', label: 'Courier' },
  { id: 'other', label: 'Other' },
] as const;

/** How an invoice and its documents were delivered to the customer. Days are YYYY-MM-DD, or empty. */
export interface InvoiceSubmissionDraft {
  readonly invoice_submitted_on: string;
  readonly documents_submitted_on: string;
  readonly recipient: string;
  readonly method: string;
  readonly reference: string;
  readonly attachment_name: string;
}

/** A contact with the customer about the payment. */
export interface InvoiceFollowUp {
  readonly note: string;
  readonly nextFollowUpOn: string;
  readonly contactedOn: string;
}

/** Everything that users can type in the panel. */
export interface InvoiceSubmissionForm extends InvoiceSubmissionDraft, InvoiceFollowUp {}

/** The saved submission of an invoice, with the follow-ups about its payment. */
export interface InvoiceSubmission {
  readonly fields: InvoiceSubmissionDraft;
  readonly followUpOn: string;
  readonly contactedOn: string;
  /** The status label. Null if the app has to work it out, and empty if there is none. */
  readonly label: string | null;
  readonly reminderWarning: string;
  readonly documents: readonly SubmittedDocument[];
  readonly history: readonly CustomerContact[];
}

interface SubmittedDocument {
  readonly routeDocumentId: string;
  readonly label: string;
  readonly submittedOn: string;
}

interface CustomerContact {
  readonly contactedAt: string;
  readonly note: string;
  readonly nextFollowUpOn: string;
}

/** The fields of the invoice's row that change with a save. */
export type InvoiceSubmissionListPatch = Readonly<Record<string, string | null>>;

export const emptyInvoiceSubmissionDraft: InvoiceSubmissionDraft = {
  invoice_submitted_on: '',
  documents_submitted_on: '',
  recipient: '',
  method: '',
  reference: '',
  attachment_name: '',
};

export const emptyInvoiceSubmissionForm: InvoiceSubmissionForm = {
  ...emptyInvoiceSubmissionDraft,
  note: '',
  nextFollowUpOn: '',
  contactedOn: '',
};

const CONTACTED = fieldList('contactedAt', 'contactedOn');

/** Null if the answer isn't a record. */
export function readInvoiceSubmission(reply: unknown): InvoiceSubmission | null {
  if (!isJsonRecord(reply)) return null;
  const text = (name: string) => fieldText(reply[name]);
  return {
    fields: {
      invoice_submitted_on: text('invoiceSubmittedOn'),
      documents_submitted_on: text('documentsSubmittedOn'),
      recipient: text('recipient'),
      method: text('method'),
      reference: text('reference'),
      attachment_name: text('attachmentName'),
    },
    followUpOn: text('followUpOn'),
    contactedOn: text('contactedOn'),
    label: (reply.label ?? null) === null ? null : text('label'),
    reminderWarning: text('reminderWarning'),
    documents: readRecords(reply.documents).map((document) => ({
      routeDocumentId: fieldText(document.routeDocumentId),
      label: fieldText(document.label) || 'Document',
      submittedOn: fieldText(document.submittedOn),
    })),
    history: readRecords(reply.history).map((contact) => ({
      contactedAt: firstPresentText(contact, CONTACTED),
      note: fieldText(contact.note),
      nextFollowUpOn: fieldText(contact.nextFollowUpOn),
    })),
  };
}

export function buildInvoiceSubmissionForm({
  fields,
  followUpOn,
  contactedOn,
}: InvoiceSubmission): InvoiceSubmissionForm {
  return { ...fields, note: '', nextFollowUpOn: followUpOn, contactedOn };
}

/** The server replaces all of these with each save. Two users can change different ones at the same time. */
export const INVOICE_SUBMISSION_PARTS: readonly FormPart<InvoiceSubmissionForm>[] = [
  textPart('Invoice submitted date', 'invoice_submitted_on'),
  textPart('Documents submitted date', 'documents_submitted_on'),
  textPart('Recipient', 'recipient'),
  { label: 'Delivery method', fields: ['method'], formatText: ({ method }) => submissionMethodLabel(method) },
  textPart('Acknowledgement or reference', 'reference'),
  textPart('Attachment', 'attachment_name'),
  textPart('Next follow-up date', 'nextFollowUpOn'),
];

export function buildInvoiceSubmissionRequest(fields: InvoiceSubmissionDraft): JsonRecord {
  return {
    ...fields,
    invoice_submitted_on: fields.invoice_submitted_on || null,
    documents_submitted_on: fields.documents_submitted_on || null,
  };
}

export function buildSubmissionListPatch({
  fields,
  followUpOn,
  contactedOn,
  label,
}: InvoiceSubmission): InvoiceSubmissionListPatch {
  return {
    invoice_submitted_on: fields.invoice_submitted_on || null,
    documents_submitted_on: fields.documents_submitted_on || null,
    follow_up_on: followUpOn || null,
    follow_up_contacted_on: contactedOn || null,
    submission_recipient: fields.recipient,
    submission_method: fields.method,
    submission_reference: fields.reference,
    submission_label: label,
  };
}

/** A method that the app doesn't know is shown as the server sends it. */
function submissionMethodLabel(method: string): string {
  return INVOICE_SUBMISSION_METHODS.find(({ id }) => id === method)?.label ?? method;
}

export function formatInvoiceSubmission({ fields, followUpOn }: InvoiceSubmission): string {
  const { invoice_submitted_on, method, recipient } = fields;
  return [
    `Submitted ${invoice_submitted_on || '—'}`,
    submissionMethodLabel(method) || 'Not recorded',
    recipient || 'no recipient',
    `next follow-up ${followUpOn || '—'}`,
  ].join(' · ');
}

export function submissionSavedMessage({ fields, label }: InvoiceSubmission): string {
  if (label === 'Paid') return 'Submission saved. Payment status stays separate: this invoice is already paid.';
  const facts = joinFilled(
    [`Submitted ${fields.invoice_submitted_on || '—'}`, submissionMethodLabel(fields.method), fields.recipient],
    ' · ',
  );
  return `Saved. Status ${label || 'Not submitted'}. ${facts}. Submitted does not mean Paid.`;
}
