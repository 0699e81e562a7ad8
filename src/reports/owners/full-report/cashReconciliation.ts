/*
 * Adds up an owner's customer money in several ways and reports how far the results differ. One
 * pass over the invoices collects the sums by invoice date, by payment date and by paid amount,
 * and the differences are taken from them at the end. It relies on the mark for out-of-period rows
 * being set before, as filterLedgerByPeriod does.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresent } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';

import {
  allocatedAmount,
  ownerCustomerReceivedTzs,
  type Rows,
  readInvoiceTotal,
  readRowPaidAmount,
  readRowPayments,
  sumPayments,
} from './ledgerRows';

/** The different ways in which an owner's report counts money from customers, in TZS. */
export interface PeriodCashReconciliation {
  readonly invoicedOnInvoiceDateTzs: number;
  readonly paymentsReceivedOnPaymentDateTzs: number;
  /** Includes invoices from outside the period that are only listed because of their trip. */
  readonly paidAmountOnIncludedRowsTzs: number;
  readonly outstandingUnpaidTzs: number;
  readonly continuityInvoiceTotalTzs: number;
  readonly continuityInvoiceCount: number;
  readonly formulaReceivedTzs: number;
  readonly formulaVsPaymentDateDeltaTzs: number;
  readonly paidOnRowsVsPaymentDateDeltaTzs: number;
}

const INVOICE_DATE = fieldList('invoice_date', 'created_at');
const PAYMENT_DATE = fieldList('payment_date', 'paid_at', 'created_at');

export function buildPeriodCashReconciliation(
  invoices: Rows,
  from: string,
  to: string,
  outstandingUnpaidTzs: number,
): PeriodCashReconciliation {
  const hasPeriod = from !== '' || to !== '';
  // ISO days sort as text, so plain comparison works and both ends count. From 2026-03-01 with no
  // end, 2026-04-02 is inside.
  const isInPeriod = (day: string) => day !== '' && day >= from && (to === '' || day <= to);
  let [invoiced, received, paidOnRows, continuityTotal, continuityCount] = [0, 0, 0, 0, 0];
  for (const invoice of invoices) {
    const day = dayOf(invoice, INVOICE_DATE);
    // A marked invoice counts as continuity instead of invoiced, but its payments below still
    // count.
    if (invoice._out_of_period_included) {
      continuityTotal += readInvoiceTotal(invoice);
      continuityCount += 1;
    } else if (!hasPeriod || day === '' || isInPeriod(day)) {
      invoiced += readInvoiceTotal(invoice);
    }
    const payments = readRowPayments(invoice, 'invoice_payments');
    // The invoice's `paid_amount` comes first here, while `sumInvoicePaidUnpaid` prefers the payments.
    paidOnRows += readRowPaidAmount(invoice) ?? sumPayments(payments);
    for (const payment of payments) {
      // Within a period, a payment without a readable day is left out, although an invoice without
      // one is counted as invoiced.
      if (!hasPeriod || isInPeriod(dayOf(payment, PAYMENT_DATE))) received += allocatedAmount(payment);
    }
  }
  // With 100 invoiced and 30 unpaid the formula gives 70. If payments dated in the period come to
  // 50, the first difference is -20.
  const formulaReceivedTzs = ownerCustomerReceivedTzs(invoiced, outstandingUnpaidTzs);
  return {
    invoicedOnInvoiceDateTzs: invoiced,
    paymentsReceivedOnPaymentDateTzs: received,
    paidAmountOnIncludedRowsTzs: paidOnRows,
    outstandingUnpaidTzs,
    continuityInvoiceTotalTzs: continuityTotal,
    continuityInvoiceCount: continuityCount,
    formulaReceivedTzs,
    formulaVsPaymentDateDeltaTzs: received - formulaReceivedTzs,
    paidOnRowsVsPaymentDateDeltaTzs: paidOnRows - received,
  };
}

function dayOf(row: JsonRecord, fields: FieldList): string {
  return readIsoDay(firstPresent(row, fields));
}
