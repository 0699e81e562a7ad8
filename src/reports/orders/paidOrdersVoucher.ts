/*
 * Makes a payment voucher out of paid orders in two steps. First each order is reduced to a line
 * that holds its names, dates and amount in whole shillings. Then the lines are added up into a
 * summary and an order table, and the title, file name and heading depend on whether the lines
 * share a single registration name. A line with an unverified payment date carries a flag, which
 * the summary counts.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { latestOrderPayment, PAYMENT_DATE_UNAVAILABLE, verifiedPaymentDate } from '@/records/orders/paymentDates';
import { NO_REGISTRATION_NAME, readOrderRegistrationName } from '@/records/orders/stockOrders';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';

import { formatOptionalShillings, readWholeShillings } from './orderPaymentSections';
import { MISSING_VALUE } from './purchaseOrderFields';

const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name');

export interface PaidOrderVoucherLine {
  readonly orderNumber: string;
  readonly orderDate: string;
  readonly registration: string;
  readonly paymentDate: string;
  /**
   * Null if no amount could be read. Such a line prints a placeholder and adds nothing to the
   * total.
   */
  readonly amount: number | null;
  readonly supplier: string;
  /** The payment date is unknown, so somebody has to check it. */
  readonly needsReview: boolean;
}

/** The voucher's line for one paid order. Shows the given payment, or the order's latest one. */
export function paidOrderVoucherLine(
  order: JsonRecord,
  requestedId = '',
  payment: JsonRecord | null = null,
): PaidOrderVoucherLine | null {
  // The first eight characters of the requested id stand in for a blank order number. With
  // neither, the order gets no line.
  const orderNumber = fieldText(order.order_number) || requestedId.slice(0, 8);
  if (!orderNumber) return null;
  const shown = payment ?? latestOrderPayment(order);
  const { label, source } = verifiedPaymentDate(shown);
  // The order's paid_amount fills in only if the caller gave no payment. A given payment without a
  // readable amount stays null, because the sum paid on the whole order would be wrong for that
  // one payment.
  return {
    orderNumber,
    orderDate: formatDisplayDateOnly(order.order_date),
    registration: readOrderRegistrationName(order) || NO_REGISTRATION_NAME,
    paymentDate: label,
    amount: readWholeShillings(shown?.amount_paid) ?? (payment ? null : readWholeShillings(order.paid_amount)),
    supplier: firstFilledText(order, SUPPLIER),
    needsReview: source === 'unavailable',
  };
}

interface PaidOrdersVoucher {
  readonly title: string;
  readonly fileBase: string;
  readonly sections: readonly ReportSection[];
}

export function buildPaidOrdersVoucher(lines: readonly PaidOrderVoucherLine[]): PaidOrdersVoucher {
  const total = lines.reduce((sum, { amount }) => sum + (amount ?? 0), 0);
  const names = new Set(lines.map(({ registration }) => registration));
  // Without lines the set is empty, so the heading reads "0 registration names" and the file base
  // "payment TZS 0".
  const [name = ''] = names;
  const isOneName = names.size === 1;
  const heading = isOneName ? name : `${names.size} registration names`;
  // Blank suppliers are dropped before counting, so lines with "X" and "" still share the supplier
  // X.
  const [supplier, ...otherSuppliers] = new Set(lines.map((line) => line.supplier).filter(Boolean));
  const unsure = lines.filter(({ needsReview }) => needsReview).length;

  const summary: ReportRow[] = [
    ['Field', 'Value'],
    ['Voucher date', formatDisplayDateOnly(businessDay())],
    ['Registration name', heading],
    ['Orders paid', lines.length],
    ['Total paid', formatOptionalShillings(total)],
  ];
  // With two or more suppliers the row is left out, as one name would be wrong for part of the
  // orders.
  if (supplier && otherSuppliers.length === 0) summary.push(['Supplier', supplier]);
  if (unsure > 0) {
    const dates = `${unsure} payment date${unsure === 1 ? '' : 's'}`;
    summary.push(['Review', `${dates} could not be verified. ${PAYMENT_DATE_UNAVAILABLE}. Amounts were not changed.`]);
  }
  // formatDisplayDateOnly marks a missing date with "-", which is swapped here for the dash used
  // in the other cells. The blanks in the last row put the total under "Amount paid".
  const orders: ReportRow[] = [
    ['Order number', 'Order date', 'Registration name', 'Payment date', 'Amount paid'],
    ...lines.map((line) => [
      line.orderNumber,
      line.orderDate === '-' ? MISSING_VALUE : line.orderDate,
      line.registration,
      line.paymentDate,
      formatOptionalShillings(line.amount),
    ]),
    ['', '', '', 'Total paid', formatOptionalShillings(total)],
  ];
  // The file base takes the bare number, as in "R TZS 4000", while the summary prints "TZS 4,000".
  return {
    title: isOneName ? `Payment voucher — ${name}` : 'Payment voucher',
    fileBase: `${isOneName ? name : 'payment'} TZS ${total}`,
    sections: [
      { heading: 'Payment summary', rows: summary },
      { heading, rows: orders },
    ],
  };
}
