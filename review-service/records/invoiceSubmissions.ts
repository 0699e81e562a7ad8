/** What the office has noted of an invoice's way to the customer, beside the dates on the invoice itself. */
export interface InvoiceSubmission {
  readonly recipient: string;
  readonly method: string;
  readonly reference: string;
  readonly attachmentName: string;
  /** By the id of the document. */
  readonly documentDates: Readonly<Record<string, string | null>>;
  /** Newest first. */
  readonly history: readonly CustomerContact[];
}

interface CustomerContact {
  readonly contactedAt: string;
  readonly note: string;
  readonly nextFollowUpOn: string;
}

export const NOTHING_NOTED: InvoiceSubmission = {
  recipient: '',
  method: '',
  reference: '',
  attachmentName: '',
  documentDates: {},
  history: [],
};
