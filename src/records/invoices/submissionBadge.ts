import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';

const BADGES = ['Not submitted', 'Submitted', 'Follow-up due', 'Paid'] as const;

/** How far an invoice has come on its way to the customer's money. */
export type SubmissionBadge = (typeof BADGES)[number];

/** Null for an invoice that needs no badge: it was cancelled, or the server says so. */
export function invoiceSubmissionBadge(invoice: JsonRecord, today = businessDay()): SubmissionBadge | null {
  if (invoice.submission_label === null) return null;
  const given = BADGES.find((badge) => badge === fieldText(invoice.submission_label));
  if (given) return given;
  const status = fieldText(invoice.status).toLowerCase();
  if (status === 'cancelled' || status === 'canceled') return null;
  if (status === 'paid' || !(isDue(invoice.unpaid_amount) || isDue(invoice.unpaid_amount_usd))) return 'Paid';
  if (status === 'draft' || !leadingDay(invoice.invoice_submitted_on)) return 'Not submitted';
  const followUp = leadingDay(invoice.follow_up_on);
  return followUp && today >= followUp ? 'Follow-up due' : 'Submitted';
}

function isDue(amount: unknown): boolean {
  return Math.round(amountValue(amount)) > 0;
}
