/** How an invoice was sent to the customer. The dates are on the invoice itself. */
export interface InvoiceSubmission {
  readonly recipient: string;
  readonly method: string;
  readonly reference: string;
  readonly attachmentName: string;
  /** Keyed by document id. */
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
