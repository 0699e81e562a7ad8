import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { firstTimeOf } from '../rowDates';

const STATUS = fieldList('status', 'invoice_status', 'payment_status', 'trip_status');
const DATES = ['invoice_date', 'date', 'created_at'];
const DAY_MS = 24 * 60 * 60 * 1000;
const DAYS_TO_PAY = 30;

/** In lower case. */
export function invoiceReadPaymentStatusRaw(invoice: JsonRecord): string {
  return firstFilledText(invoice, STATUS).toLowerCase();
}

/** Whatever isn't wholly paid is unpaid, an invoice paid in part too. */
export function isUnpaidInvoiceRow(invoice: JsonRecord): boolean {
  return invoiceReadPaymentStatusRaw(invoice) !== 'paid';
}

/** How old an unpaid invoice is, in days; null while it still has time. */
export function invoiceUnpaidOverdueDays(invoice: JsonRecord, nowMs = Date.now()): number | null {
  const issued = isUnpaidInvoiceRow(invoice) ? firstTimeOf(invoice, DATES) : 0;
  const days = Math.floor((nowMs - issued) / DAY_MS);
  return issued > 0 && days > DAYS_TO_PAY ? days : null;
}
