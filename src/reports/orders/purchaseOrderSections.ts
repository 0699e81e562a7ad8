/*
 * Builds a purchase order as titled tables in two versions, one for internal use and one for the
 * supplier. The audience decides which sections exist and which rows the header table has, so the
 * rows for payments, customer and charges stay out of the supplier copy. Reading and formatting
 * the order's fields is left to the helpers of purchaseOrderFields, while the functions here
 * choose rows, labels and placeholders.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';
import {
  formatOrderAmount,
  formatPurchaseOrderLongDate,
  getPurchaseOrderLineRows,
  isPurchaseForCustomerOrder,
  MISSING_VALUE,
  orderNumber,
  type PurchaseOrderAudience,
  purchaseOrderPaymentRows,
  purchaseOrderTypeLabel,
  readOrderCompanyName,
  readOrderCurrency,
  readOrderCustomer,
  readOrderSupplier,
} from './purchaseOrderFields';

const TRUCK = fieldList('truck.registration_number');

/** One order as a report, for its workbook and for payment vouchers. */
export function buildSingleStockOrderSections(
  order: JsonRecord,
  { audience = 'internal' }: { readonly audience?: PurchaseOrderAudience } = {},
): readonly ReportSection[] {
  const sections = [
    {
      heading: audience === 'supplier' ? 'Purchase Order (supplier copy)' : 'Purchase Order (internal)',
      rows: headerRows(order, audience),
    },
    { heading: 'Order items', rows: itemRows(order) },
  ];
  // The internal version gets this third section even if nothing was paid, because paymentRows
  // then returns a placeholder row.
  return audience === 'supplier' ? sections : [...sections, { heading: 'Payment history', rows: paymentRows(order) }];
}

function headerRows(order: JsonRecord, audience: PurchaseOrderAudience): readonly ReportRow[] {
  const isForSupplier = audience === 'supplier';
  const isForCustomer = isPurchaseForCustomerOrder(order);
  const description = fieldText(order.description);
  // If the formatter returns an empty text, the placeholder takes its place, so these rows don't
  // end in a blank cell.
  const money = (value: unknown) => formatOrderAmount(value, readOrderCurrency(order)) || MISSING_VALUE;
  const rows: ReportRow[] = [
    ['Field', 'Value'],
    ['Order number', orderNumber(order)],
    ['Order date', formatPurchaseOrderLongDate(order.order_date)],
    ['Order type', purchaseOrderTypeLabel(order)],
    ['Supplier', readOrderSupplier(order) || MISSING_VALUE],
    ['Company name', isForSupplier ? HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME : readOrderCompanyName(order)],
    ['Currency', readOrderCurrency(order)],
  ];
  // The truck could tell the supplier which customer the order is for.
  if (!isForSupplier || !isForCustomer) rows.push(['Truck', firstFilledText(order, TRUCK)]);
  rows.push(['Total Order Value', money(order.total_order_price)]);
  if (!isForSupplier) {
    rows.push(
      ['Paid', money(order.paid_amount)],
      ['Outstanding', money(order.unpaid_amount)],
      ['Payment status', fieldText(order.payment_status)],
    );
  }
  // Name and notes only get a row when they are filled. The two charges get theirs on any internal
  // copy of a customer order, if need be with the placeholder.
  if (!isForSupplier && isForCustomer) {
    const [customer, notes] = [readOrderCustomer(order), fieldText(order.customer_notes)];
    if (customer) rows.push(['Customer', customer]);
    rows.push(['Customer charge', money(order.customer_charge)], ['Service charge', money(order.service_charge)]);
    if (notes) rows.push(['Customer notes', notes]);
  }
  // Only the label depends on the audience. Whatever the order's description says is therefore
  // printed on the supplier copy too.
  if (description) rows.push([isForSupplier ? 'Instructions for supplier' : 'Description', description]);
  return rows;
}

function itemRows(order: JsonRecord): readonly ReportRow[] {
  const currency = readOrderCurrency(order);
  const lines = getPurchaseOrderLineRows(order).map((line) => [
    line.no,
    line.description,
    line.qty,
    line.unitPrice,
    line.lineTotal,
  ]);
  // The placeholder row has five cells, like the header and the line rows, so that the columns
  // stay aligned.
  return [
    ['No.', 'Description', 'Qty', `Unit Price (${currency})`, `Line Total (${currency})`],
    ...(lines.length > 0 ? lines : [[MISSING_VALUE, 'No line items', '', '', '']]),
  ];
}

/**
 * Payments are inserted as they come, so purchaseOrderPaymentRows must keep its cells in the order
 * of this header.
 */
function paymentRows(order: JsonRecord): readonly ReportRow[] {
  const payments = purchaseOrderPaymentRows(order);
  return [
    ['Date', 'Amount', 'Reference', 'Note'],
    ...(payments.length > 0 ? payments : [[MISSING_VALUE, 'No payments recorded', '', '']]),
  ];
}
