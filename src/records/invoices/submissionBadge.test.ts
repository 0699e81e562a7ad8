/*
 * Checks which badge an invoice gets, with the day fixed at 2026-03-10 so that the result doesn't
 * depend on the clock.
 */
import { invoiceSubmissionBadge } from './submissionBadge';

/**
 * One positive amount is enough to keep an invoice from counting as paid.
 */
const due = { unpaid_amount: '1,000', unpaid_amount_usd: 0 };

it.each([
  [{ ...due }, 'Not submitted'],
  [{ ...due, invoice_submitted_on: '2026-03-01T10:00:00Z' }, 'Submitted'],
  [{ ...due, invoice_submitted_on: '2026-03-01', follow_up_on: '2026-03-10' }, 'Follow-up due'],
  [{ ...due, invoice_submitted_on: '2026-03-01', status: 'Draft' }, 'Not submitted'],
  [{ ...due, status: 'Paid' }, 'Paid'],
  [{ unpaid_amount: 0.4 }, 'Paid'],
  [{ ...due, status: 'canceled' }, null],
  [{ ...due, submission_label: null }, null],
  [{ ...due, submission_label: 'Submitted' }, 'Submitted'],
  [{ ...due, submission_label: 'Lost' }, 'Not submitted'],
])('gives %j the badge %s', (invoice, badge) => {
  // The day passed in equals the follow-up day, which already makes a reminder due.
  expect(invoiceSubmissionBadge(invoice, '2026-03-10')).toBe(badge);
});
