import { compareTexts } from '@/core/text/compareTexts';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { invoiceCustomerKey, matchesInvoiceStatusFilter } from './invoiceRows';
import type { InvoiceStatusFilter } from './invoiceSlice';

export function countInvoicesByStatus(rows: readonly Row[]): Readonly<Record<InvoiceStatusFilter, number>> {
  const badges = { 'Not submitted': 0, Submitted: 0, 'Follow-up due': 0, Paid: 0 };
  const today = businessDay();
  let paid = 0;
  for (const row of rows) {
    if (matchesInvoiceStatusFilter(row, 'paid')) paid += 1;
    const badge = invoiceSubmissionBadge(row, today);
    if (badge) badges[badge] += 1;
  }
  return {
    all: rows.length,
    unpaid: rows.length - paid,
    paid,
    not_submitted: badges['Not submitted'],
    submitted: badges.Submitted,
    follow_up_due: badges['Follow-up due'],
  };
}

/** The customers of these invoices, sorted. If a name is written in several ways, the first one is shown. */
export function invoiceCustomerOptions(rows: readonly Row[]): readonly TypeaheadOption[] {
  const names = new Map<string, string>();
  for (const row of rows) {
    const name = readInvoiceCustomerName(row);
    const key = name && name !== '-' ? invoiceCustomerKey(row) : '';
    if (key && !names.has(key)) names.set(key, name);
  }
  return [...names].map(([id, label]) => ({ id, label })).sort((a, b) => compareTexts(a.label, b.label));
}
