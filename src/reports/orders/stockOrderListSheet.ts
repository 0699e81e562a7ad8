/*
 * Lays out many stock orders as one flat sheet, a header row followed by a row per order in the
 * order given. Each row is built from its own order alone, and missing texts aren't replaced by a
 * placeholder here.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import {
  formatOrderAmount,
  orderNumber,
  purchaseOrderTypeLabel,
  readOrderCurrency,
  readOrderTruck,
} from './purchaseOrderFields';

/**
 * The titles are matched to the cells of stockOrderListRow by position only, so a column must be
 * added, moved or removed in both places.
 */
export const STOCK_ORDER_LIST_HEADERS = [
  'Order #',
  'Date',
  'Type',
  'Supplier',
  'Company name',
  'Truck',
  'Total',
  'Paid',
  'Unpaid',
  'Payment status',
  'Description',
] as const;

const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name');
const REGISTRATION_NAME = fieldList('orderPerson.name', 'order_person.name', 'order_person_name');

export function stockOrderListRow(order: JsonRecord): ReportRow {
  // The cell gets both the formatted text with the order's currency and the plain number read from
  // the same value.
  const money = (value: unknown) =>
    amountCell(formatOrderAmount(value, readOrderCurrency(order)), amountValue(fieldText(value)));
  return [
    orderNumber(order),
    formatDisplayDateOnly(order.order_date),
    purchaseOrderTypeLabel(order),
    firstFilledText(order, SUPPLIER),
    firstFilledText(order, REGISTRATION_NAME),
    readOrderTruck(order),
    money(order.total_order_price),
    money(order.paid_amount),
    money(order.unpaid_amount),
    fieldText(order.payment_status),
    fieldText(order.description),
  ];
}

export function buildStockOrderListSheet(orders: readonly JsonRecord[]): readonly ReportRow[] {
  return [[...STOCK_ORDER_LIST_HEADERS], ...orders.map(stockOrderListRow)];
}
