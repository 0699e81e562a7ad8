import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type MergedList, mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { fieldList, firstPresent, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import { amountValue, roundToCents } from '@/core/money/amounts';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

export const STOCK_ORDER_TYPES = [
  { id: 'stock', label: 'Stock', hint: 'Hifadhi' },
  { id: 'direct', label: 'Direct', hint: 'Gharama ya safari' },
  { id: 'indirect', label: 'Indirect', hint: 'Gharama ya lori' },
  { id: 'purchase_for_customer', label: 'Purchase for Customer', hint: 'Nunua kwa mteja' },
] as const;

/** Orders of other types can't be changed once they are saved. */
export const EDITABLE_ORDER_TYPES: readonly string[] = ['stock', 'purchase_for_customer'];

export type StockOrderType = (typeof STOCK_ORDER_TYPES)[number]['id'];

export interface StockOrderLine {
  /** Identifies the line within its form. */
  readonly key: number;
  readonly item: ListChoice;
  readonly qty: string;
  readonly price: string;
}

export interface StockOrderDraft {
  readonly type: StockOrderType;
  readonly supplier: ListChoice;
  /** The registration name of the order. */
  readonly person: ListChoice;
  /** YYYY-MM-DD */
  readonly date: string;
  readonly description: string;
  readonly trip: ListChoice;
  /** Counts only while `tripId` is the chosen trip. */
  readonly route: ListChoice & { readonly tripId: string };
  readonly truck: ListChoice;
  readonly customer: ListChoice;
  readonly isNewCustomer: boolean;
  readonly customerName: string;
  readonly customerPhone: string;
  readonly customerEmail: string;
  readonly customerPlace: string;
  readonly currency: string;
  readonly customerCharge: string;
  /** Until the user types a charge, it equals the order's total. */
  readonly isChargeTyped: boolean;
  readonly serviceCharge: string;
  readonly customerNotes: string;
  readonly lines: readonly StockOrderLine[];
}

export const NO_CHOICE: ListChoice = { id: '', label: '' };
const FIRST_LINE: StockOrderLine = { key: 0, item: NO_CHOICE, qty: '1', price: '' };

export const EMPTY_STOCK_ORDER: StockOrderDraft = {
  type: 'stock',
  supplier: NO_CHOICE,
  person: NO_CHOICE,
  date: '',
  description: '',
  trip: NO_CHOICE,
  route: { ...NO_CHOICE, tripId: '' },
  truck: NO_CHOICE,
  customer: NO_CHOICE,
  isNewCustomer: false,
  customerName: '',
  customerPhone: '',
  customerEmail: '',
  customerPlace: '',
  currency: 'TZS',
  customerCharge: '',
  isChargeTyped: false,
  serviceCharge: '0',
  customerNotes: '',
  lines: [FIRST_LINE],
};

export function withEmptyOrderLine(lines: readonly StockOrderLine[]): readonly StockOrderLine[] {
  return [...lines, { ...FIRST_LINE, key: Math.max(...lines.map(({ key }) => key)) + 1 }];
}

type Lines = readonly StockOrderLine[];

/** Puts the lines that the user has changed into the latest version of an order. */
export function mergeOrderLinesWithLatest(opened: Lines, typed: Lines, latest: Lines): MergedList<Lines> {
  const { list, hasClash } = mergeListWithLatest(opened, typed, latest, {
    key: ({ item }) => item.id,
    value: ({ qty, price }) => [qty, price],
  });
  return { list: list.map((line, key) => ({ ...line, key })), hasClash };
}

/** Such as "Diesel 300 × 2,950, Oil 2 × 10,000". */
export function formatOrderLines(lines: Lines): string {
  return lines.map(({ item, qty, price }) => `${item.label} ${qty} × ${price}`.trim()).join(', ');
}

const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name');
const PERSON = fieldList('orderPerson.name', 'order_person.name', 'order_person_name');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id');
const CUSTOMER = fieldList('customer.customer_name', 'customer_name');
const LINES = fieldList('ordered_items', 'orderedItems');
const ITEM_ID = fieldList('item_id', 'item.id');
const ITEM = fieldList('type_name', 'type_description');

export function buildStockOrderDraft(order: JsonRecord): StockOrderDraft {
  const type = fieldText(order.order_type).toLowerCase();
  const lines = readRecords(firstPresent(order, LINES)).map((line, key) => ({
    key,
    item: { id: firstPresentText(line, ITEM_ID), label: firstPresentText(nestedRecord(line, 'item'), ITEM) },
    qty: storedText(line.quantity, '1'),
    price: storedText(line.price),
  }));
  return {
    ...EMPTY_STOCK_ORDER,
    type: STOCK_ORDER_TYPES.find(({ id }) => id === type)?.id ?? 'stock',
    supplier: { id: fieldText(order.supplier_id), label: firstPresentText(order, SUPPLIER) },
    person: { id: fieldText(order.order_person_id), label: firstPresentText(order, PERSON) },
    date: orderDay(order.order_date),
    description: fieldText(order.description),
    customer: { id: firstPresentText(order, CUSTOMER_ID), label: firstPresentText(order, CUSTOMER) },
    currency: fieldText(order.currency) || 'TZS',
    customerCharge: storedText(order.customer_charge),
    isChargeTyped: true,
    serviceCharge: storedText(order.service_charge, '0'),
    customerNotes: fieldText(order.customer_notes),
    lines: lines.length > 0 ? lines : [FIRST_LINE],
  };
}

/** "1250.00" becomes "1,250". A text that isn't a number stays, so that the user can correct it. */
function storedText(value: unknown, missing = ''): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  if (!text) return missing;
  return Number.isFinite(amount) ? formatDecimalAmountTyping(String(amount), -1) : text;
}

function orderDay(value: unknown): string {
  const day = readIsoDay(value);
  const time = parseTime(fieldText(value));
  if (day) return day;
  return Number.isNaN(time) ? businessDay() : formatLocalYmd(new Date(time));
}

export function lineTotal({ qty, price }: StockOrderLine): number {
  const total = roundToCents(parseAmountInput(qty) * parseAmountInput(price));
  return Number.isFinite(total) ? total : 0;
}

/** Includes lines without an item. */
export function orderTotal({ lines }: Pick<StockOrderDraft, 'lines'>): number {
  return roundToCents(lines.reduce((sum, line) => sum + lineTotal(line), 0));
}

export function getCustomerCharge(draft: StockOrderDraft): string {
  return draft.isChargeTyped ? draft.customerCharge : formatWhole(orderTotal(draft));
}

export function calculateCustomerTotal(draft: StockOrderDraft): number {
  return [getCustomerCharge(draft), draft.serviceCharge].reduce((sum, text) => sum + (parseAmountInput(text) || 0), 0);
}

export function getSelectedOrderRoute({ route, trip }: StockOrderDraft): ListChoice {
  return trip.id && route.tripId === trip.id ? route : NO_CHOICE;
}

export interface StockOrderError {
  readonly title: string;
  readonly text: string;
  /** The field that also shows the error. */
  readonly field: string;
}

const sentLines = ({ lines }: StockOrderDraft) => lines.filter(({ item }) => item.id);
const isAmount = (text: string) => parseAmountInput(text) >= 0;

/** The first error in the form, or null. */
export function validateStockOrder(draft: StockOrderDraft): StockOrderError | null {
  const { type } = draft;
  const missing = (field: string, text: string): StockOrderError => ({ title: 'Thiari', text, field });
  if (!draft.supplier.id) return missing('supplier', 'Chagua supplier.');
  if (!draft.person.id) return missing('person', 'Chagua mtu wa kuagiza (registration name).');
  if (type === 'direct' && !getSelectedOrderRoute(draft).id) {
    return missing(draft.trip.id ? 'route' : 'trip', 'Chagua safari na route kwa agizo la direct.');
  }
  if (type === 'indirect' && !draft.truck.id) return missing('truck', 'Chagua lori kwa agizo la indirect.');
  if (type === 'purchase_for_customer' && !draft.isNewCustomer && !draft.customer.id) {
    return missing('customer', 'Chagua mteja au ongeza mteja mpya kwa Purchase for Customer.');
  }
  if (type === 'purchase_for_customer' && draft.isNewCustomer) {
    if (!draft.customerName.trim()) return missing('customerName', 'Jina la mteja linahitajika.');
    if (!draft.customerPhone.trim()) {
      return missing('customerPhone', 'Namba ya simu ya mteja inahitajika unapoongeza mteja mpya.');
    }
    if (!draft.customerPlace.trim()) {
      return missing('customerPlace', 'Mahali / anwani ya mteja inahitajika unapoongeza mteja mpya.');
    }
  }
  const lines = sentLines(draft);
  const wrong = lines.find(({ qty, price }) => !(parseAmountInput(qty) > 0) || !isAmount(price));
  if (wrong) {
    const text = 'Hakikisha idadi na bei ni nambari nzuri kwa kila mstari.';
    return { title: 'Mistari ya agizo', text, field: orderLineFieldName(wrong) };
  }
  if (lines.length === 0) {
    const text = 'Ongeza angalau kitu kimoja kutoka orodha ya aina ya gharama.';
    return { title: 'Mistari ya agizo', text, field: 'lines' };
  }
  if (orderTotal({ lines }) !== orderTotal(draft)) {
    return { title: 'Jumla', text: 'Hitilafu ya hesabu ya jumla. Jaribu tena.', field: 'lines' };
  }
  if (type === 'purchase_for_customer' && !(isAmount(getCustomerCharge(draft)) && isAmount(draft.serviceCharge))) {
    return missing('customerCharge', 'Hakikisha customer charge na service charge ni nambari halali.');
  }
  return null;
}

export function orderLineFieldName({ key }: Pick<StockOrderLine, 'key'>): string {
  return `line ${key}`;
}

export function buildStockOrderBody(draft: StockOrderDraft): JsonRecord {
  const { type } = draft;
  return {
    supplier_id: draft.supplier.id,
    order_person: draft.person.id,
    order_type: type,
    order_date: draft.date.trim(),
    total_order_price: orderTotal(draft),
    description: draft.description.trim(),
    ordered_items: sentLines(draft).map((line) => ({
      id: line.item.id,
      quantity: parseAmountInput(line.qty),
      price: parseAmountInput(line.price),
      total_price: lineTotal(line),
    })),
    ...(type === 'direct' && { trip_id: draft.trip.id, route_id: getSelectedOrderRoute(draft).id }),
    ...(type === 'indirect' && { truck_id: draft.truck.id }),
    ...(type === 'purchase_for_customer' && customerPart(draft)),
  };
}

function customerPart(draft: StockOrderDraft): JsonRecord {
  const place = draft.customerPlace.trim();
  const notes = draft.customerNotes.trim();
  return {
    customer_charge: parseAmountInput(getCustomerCharge(draft)),
    service_charge: parseAmountInput(draft.serviceCharge),
    currency: draft.currency.trim().toUpperCase() || 'TZS',
    ...(notes && { customer_notes: notes }),
    ...(draft.isNewCustomer
      ? {
          new_customer: {
            customer_name: draft.customerName.trim(),
            phone_number: draft.customerPhone.trim(),
            email: draft.customerEmail.trim() || null,
            location: place,
            address: place,
          },
        }
      : { customer_id: draft.customer.id }),
  };
}
