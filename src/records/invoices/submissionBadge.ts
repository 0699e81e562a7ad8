import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';

const BADGES = ['Not submitted', 'Submitted', 'Follow-up due', 'Paid'] as const;

/** Whether an invoice was sent to the customer, needs a reminder, or is paid. */
export type SubmissionBadge = (typeof BADGES)[number];

/** Null if the invoice was cancelled, or if the server says that it needs no badge. */
export function invoiceSubmissionBadge(invoice: JsonRecord, today = businessDay()): SubmissionBadge | null {
  if (invoice.submission_label === null) return null;
  const given = BADGES.find((badge) => badge === fieldText(invoice.submission_label));
  if (given) return given;
  const status = fieldText(invoice.status).toLowerCase();
  if (status === 'cancelled' || status === 'canceled') return null;
  if (status === 'paid' || !(isDue(invoice.unpaid_amount) || isDue(invoice.unpaid_amount_usd))) return 'Paid';
  if (status === 'draft' || !readIsoDay(invoice.invoice_submitted_on)) return 'Not submitted';
  const followUp = readIsoDay(invoice.follow_up_on);
  return followUp && today >= followUp ? 'Follow-up due' : 'Submitted';
}

function isDue(amount: unknown): boolean {
  return Math.round(amountValue(amount)) > 0;
}
