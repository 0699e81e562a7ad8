import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { readFirstTimestamp } from '../rowDates';

const STATUS = fieldList('status', 'invoice_status', 'payment_status', 'trip_status');
const DATES = ['invoice_date', 'date', 'created_at'];
const DAY_MS = 24 * 60 * 60 * 1000;
const DAYS_TO_PAY = 30;

/** In lower case. */
export function invoiceReadPaymentStatusRaw(invoice: JsonRecord): string {
  return firstFilledText(invoice, STATUS).toLowerCase();
}

/** Partly paid invoices count as unpaid. */
export function isUnpaidInvoiceRow(invoice: JsonRecord): boolean {
  return invoiceReadPaymentStatusRaw(invoice) !== 'paid';
}

/** Age of an unpaid invoice in days. Null if it isn't overdue yet. */
export function invoiceUnpaidOverdueDays(invoice: JsonRecord, nowMs = Date.now()): number | null {
  const issued = isUnpaidInvoiceRow(invoice) ? readFirstTimestamp(invoice, DATES) : 0;
  const days = Math.floor((nowMs - issued) / DAY_MS);
  return issued > 0 && days > DAYS_TO_PAY ? days : null;
}
