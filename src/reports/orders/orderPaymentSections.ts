/*
 * Lays out order payments as report tables: a list with one row per payment, or a field and value
 * table for a single payment, which can be followed by the sections of its order. Amounts are
 * first read as whole shillings or null, and only then turned into text, so each table chooses how
 * a missing amount looks.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { verifiedPaymentDate } from '@/records/orders/paymentDates';
import { amountCell, type ReportRow, type ReportSection } from '@/reports/writers/reportModel';

import { MISSING_VALUE } from './purchaseOrderFields';
import { buildSingleStockOrderSections } from './purchaseOrderSections';

export const ORDER_PAYMENT_LIST_HEADERS = [
  'Payment date',
  'Amount paid',
  'Order #',
  'Order ID',
  'Description',
] as const;

/**
 * The number on the nested order wins over the one on the payment itself.
 */
const ORDER_NUMBER = fieldList('order.order_number', 'order_number');

/** Rounds an amount to whole shillings. Null if there is no amount. */
export function readWholeShillings(value: unknown): number | null {
  // Blank text is swapped for NaN, so a missing amount ends as null and not as 0. "2500.00" gives
  // 2500.
  const amount = Math.round(amountValue(fieldText(value) || Number.NaN));
  return Number.isFinite(amount) ? amount : null;
}

export function formatOptionalShillings(amount: number | null, missing = MISSING_VALUE): string {
  return amount === null ? missing : formatMoneyWhole(amount);
}

export function orderPaymentListRow(payment: JsonRecord): ReportRow {
  // In the list a missing amount is an empty text with NaN behind it, whereas paymentRows prints
  // the placeholder.
  const amount = readWholeShillings(payment.amount_paid);
  return [
    verifiedPaymentDate(payment).label,
    amountCell(formatOptionalShillings(amount, ''), amount ?? Number.NaN),
    firstFilledText(payment, ORDER_NUMBER),
    fieldText(payment.order_id),
    fieldText(payment.description),
  ];
}

export function buildOrderPaymentListSheet(payments: readonly JsonRecord[]): readonly ReportRow[] {
  // Without payments the sheet still has its header row.
  return [[...ORDER_PAYMENT_LIST_HEADERS], ...payments.map(orderPaymentListRow)];
}

function paymentRows(payment: JsonRecord): readonly ReportRow[] {
  return [
    ['Field', 'Value'],
    ['Payment ID', fieldText(payment.id)],
    ['Order ID', fieldText(payment.order_id)],
    ['Payment date', verifiedPaymentDate(payment).label],
    ['Amount paid', formatOptionalShillings(readWholeShillings(payment.amount_paid))],
    ['Description', fieldText(payment.description)],
    ['Account ID', fieldText(payment.account_id)],
    ['Order # (from list)', firstFilledText(payment, ORDER_NUMBER)],
  ];
}

export function buildOrderPaymentOnlySections(payment: JsonRecord): readonly ReportSection[] {
  return [{ heading: 'Payment', rows: paymentRows(payment) }];
}

export function buildOrderPaymentWithOrderSections(payment: JsonRecord, order: JsonRecord): readonly ReportSection[] {
  // No audience is passed on, so the order appears in the default form of
  // buildSingleStockOrderSections.
  return [{ heading: 'This payment', rows: paymentRows(payment) }, ...buildSingleStockOrderSections(order)];
}
