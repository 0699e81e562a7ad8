/*
 * Reads order records and turns their fields into the text that the order documents show. A fact
 * can sit under several names, so lookups go through ordered lists of paths. The simple name
 * readers give empty text for a missing value, which lets a caller drop the line or choose a
 * placeholder, while the type label, the long date and the item rows put in MISSING_VALUE
 * themselves. Amounts and quantities share one rounding step, so they print as whole numbers.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { LONG_MONTHS, padTwoDigits } from '@/core/time/businessTime';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { readOrderPayments, verifiedPaymentDate } from '@/records/orders/paymentDates';

/** The supplier's copy leaves the company. Only the internal copy shows payments, customers and charges. */
export type PurchaseOrderAudience = 'supplier' | 'internal';

export const MISSING_VALUE = '—';

/**
 * In this list and those below, the order of the paths is their priority: an earlier one wins if
 * several are filled.
 */
const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name', 'supplier.name');
const REGISTRATION_NAME = fieldList('orderPerson.name', 'order_person.name');
const TRUCK = fieldList('truck.registration_number', 'truck_registration_number');
const CUSTOMER = fieldList('customer.customer_name', 'customer_name', 'customer.name');
const LINES = fieldList('ordered_items', 'orderedItems');
/**
 * Applies to the item nested in a line, whereas LINE_NAME applies to the line itself.
 */
const ITEM_NAME = fieldList('type_name', 'type_description', 'item_name', 'name');
const LINE_NAME = fieldList('item_name', 'type_name', 'name');
const LINE_NOTE = fieldList('description', 'note');
const QUANTITY = fieldList('quantity', 'item_number', 'qty');
const PRICE = fieldList('price', 'item_price', 'unit_price');
const LINE_TOTAL = fieldList('total_price', 'amount');
const PAID = fieldList('amount_paid', 'amount');
/**
 * Prefers the note, while LINE_NOTE prefers the description, so the two lists can't be merged
 * without changing the text of records that have both.
 */
const PAYMENT_NOTE = fieldList('note', 'description');

/**
 * Keys must be lower case, because the type is lowered before the lookup.
 */
const TYPES: Readonly<Record<string, string>> = {
  purchase_for_customer: 'Purchase for Customer',
  stock: 'Stock',
  direct: 'Direct',
  indirect: 'Indirect',
};

export const orderNumber = (order: JsonRecord) => fieldText(order.order_number);
export const readOrderSupplier = (order: JsonRecord) => firstFilledText(order, SUPPLIER);
export const readOrderCompanyName = (order: JsonRecord) => firstFilledText(order, REGISTRATION_NAME);
export const readOrderTruck = (order: JsonRecord) => firstFilledText(order, TRUCK);
export const readOrderCustomer = (order: JsonRecord) => firstFilledText(order, CUSTOMER);
export const readOrderCurrency = (order: JsonRecord) => fieldText(order.currency).toUpperCase() || 'TZS';

export function isPurchaseForCustomerOrder(order: JsonRecord): boolean {
  return fieldText(order.order_type).toLowerCase() === 'purchase_for_customer';
}

export function purchaseOrderTypeLabel(order: JsonRecord): string {
  const type = fieldText(order.order_type);
  // Raises only the first letter of each word, so "spare_parts" becomes "Spare Parts" and the rest
  // of a word keeps its case.
  const words = type.split(/[_\s]+/).map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  // The fixed labels come first, as the general rule would turn "purchase_for_customer" into
  // "Purchase For Customer". A blank type leaves no words and gives the dash.
  return TYPES[type.toLowerCase()] ?? (joinFilled(words, ' ') || MISSING_VALUE);
}

/** Such as "5 March 2024". */
export function formatPurchaseOrderLongDate(value: unknown): string {
  const date = formatDisplayDateOnly(value);
  if (date === '-') return MISSING_VALUE;
  // Text in another form doesn't match and is returned as it is. For "2024-03-05", Number drops
  // the leading zeros, and month 3 reads index 2 of LONG_MONTHS.
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(date) ?? [];
  return year ? `${Number(day)} ${LONG_MONTHS[Number(month) - 1]} ${year}` : date;
}

/** Orders show whole numbers only. Empty if the value isn't a number. */
function wholeNumberText(value: unknown): string {
  // Blank text becomes NaN, so a missing value isn't printed as 0. "1,250.5" gives 1,251.
  const amount = amountValue(fieldText(value) || Number.NaN);
  return Number.isFinite(amount) ? formatDeviceNumber(Math.round(amount)) : '';
}

export function formatOrderAmount(value: unknown, currency = 'TZS'): string {
  const amount = wholeNumberText(value);
  // Empty text passes through without the currency, so callers can put their own placeholder after
  // it with ||.
  return amount && `${currency} ${amount}`;
}

export interface PurchaseOrderLineRow {
  readonly no: string;
  readonly description: string;
  readonly qty: string;
  readonly unitPrice: string;
  readonly lineTotal: string;
}

export function getPurchaseOrderLineRows(order: JsonRecord): readonly PurchaseOrderLineRow[] {
  // Entries that aren't records are gone before the index is taken, so the numbers have no gaps.
  return readRecords(firstPresent(order, LINES)).map((line, index) => {
    // The name on the nested item wins, and the line's own name is the fallback.
    const label = firstFilledText(nestedRecord(line, 'item'), ITEM_NAME) || firstFilledText(line, LINE_NAME);
    // The line total is read from the record and not worked out, so a line with a quantity and a
    // price but no total shows a dash. Each figure is rounded by itself, so the printed ones
    // needn't multiply exactly.
    return {
      no: padTwoDigits(index + 1),
      description: joinFilled([label || MISSING_VALUE, firstFilledText(line, LINE_NOTE)], ' — '),
      qty: wholeNumberText(firstPresent(line, QUANTITY)) || MISSING_VALUE,
      unitPrice: wholeNumberText(firstPresent(line, PRICE)) || MISSING_VALUE,
      lineTotal: wholeNumberText(firstPresent(line, LINE_TOTAL)) || MISSING_VALUE,
    };
  });
}

/**
 * Date, amount, reference and note of each payment. Payments are in shillings, even if the order has another currency.
 */
export function purchaseOrderPaymentRows(order: JsonRecord): readonly (readonly [string, string, string, string])[] {
  // A payment without a readable amount keeps its row and shows a dash. Reference and note stay
  // empty if missing, and the caller decides how to print that.
  return readOrderPayments(order)
    .filter(isJsonRecord)
    .map((payment) => [
      verifiedPaymentDate(payment).label,
      formatOrderAmount(firstPresent(payment, PAID)) || MISSING_VALUE,
      fieldText(payment.reference),
      firstFilledText(payment, PAYMENT_NOTE),
    ]);
}
