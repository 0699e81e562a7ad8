import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { compareIgnoringCase } from '@/core/text/compareTexts';

/** All screens read stock orders with these functions, so they agree on which ones can be paid. */

export const NO_REGISTRATION_NAME = 'No registration name';

const ID = fieldList('id', 'uuid');
const SUPPLIER = fieldList('supplier_id', 'supplierId');
const NESTED_SUPPLIER = fieldList('supplier.id', 'supplier.uuid');
const PERSON = fieldList('order_person_id', 'order_person');
const PERSON_NAMES = ['orderPerson.name', 'orderPerson.company', 'order_person.name', 'order_person.company'];
const RELATED_PERSON = fieldList(...PERSON_NAMES);
const REGISTRATION = fieldList('order_person_name', ...PERSON_NAMES);
const UNPAID = fieldList('unpaid_amount', 'unpaidAmount');
const TOTAL = fieldList('total_order_price', 'totalOrderPrice');
const PAID = fieldList('paid_amount', 'paidAmount');
const SORT_DATE = fieldList('order_date', 'created_at');

/** A shorter text isn't an id, but a name. */
const SHORTEST_ID = 8;

export function readStockOrderId(order: JsonRecord): string {
  return firstPresentText(order, ID);
}

export function readOrderSupplierId(order: JsonRecord): string {
  return firstPresentText(order, SUPPLIER) || firstPresentText(order, NESTED_SUPPLIER);
}

/** The id of the registration name that the order is booked under, or the name if there is no id. */
export function readOrderPersonId(order: JsonRecord): string {
  const text = firstFilledText(order, PERSON);
  return text.length >= SHORTEST_ID ? text : firstFilledText(order, RELATED_PERSON) || text;
}

export function readOrderRegistrationName(order: JsonRecord): string {
  return firstFilledText(order, REGISTRATION);
}

/** The order's number, or the first characters of its id. */
export function readOrderNumber(order: JsonRecord): string {
  return fieldText(order.order_number) || readStockOrderId(order).slice(0, 8);
}

/** The unpaid amount of an order, in whole shillings. */
export function readOrderUnpaidTzs(order: JsonRecord): number {
  const stated = firstPresent(order, UNPAID);
  const unpaid = stated === undefined ? Number.NaN : Math.round(amountValue(stated));
  if (Number.isFinite(unpaid) && unpaid >= 0) return unpaid;
  return Math.max(0, Math.round(amountOrZero(firstPresent(order, TOTAL))) - readOrderPaidTzs(order));
}

/** In whole shillings. 0 if the order doesn't say. */
export function readOrderPaidTzs(order: JsonRecord): number {
  return Math.round(amountOrZero(firstPresent(order, PAID)));
}

export function isSupplierOrderPayable(order: JsonRecord): boolean {
  return fieldText(order.payment_status).toLowerCase() !== 'paid' && readOrderUnpaidTzs(order) > 0;
}

export const isUnpaidOrder = isSupplierOrderPayable;

export function sumVerifiedOutstandingDebtTzs(orders: readonly JsonRecord[]): number {
  return orders.filter(isSupplierOrderPayable).reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0);
}

export interface OrderRegistrationFilter {
  readonly id: string;
  readonly query: string;
}

export function orderMatchesRegistrationFilter(order: JsonRecord, { id, query }: OrderRegistrationFilter): boolean {
  const wantedId = id.trim().toLowerCase();
  if (wantedId) return readOrderPersonId(order).toLowerCase() === wantedId;
  return readOrderRegistrationName(order).toLowerCase().includes(query.trim().toLowerCase());
}

/** The order date, or the day on which the order was entered. */
export function readOrderSortDate(order: JsonRecord): string {
  const value = firstPresent(order, SORT_DATE);
  return (value instanceof Date ? value.toISOString() : fieldText(value)).slice(0, 10);
}

/** Orders without a date come first, so that nobody forgets them. */
export function sortSupplierOrdersOldestFirst(orders: readonly JsonRecord[]): readonly JsonRecord[] {
  return orders
    .map((order) => ({
      order,
      keys: [readOrderSortDate(order), fieldText(order.created_at), readStockOrderId(order)],
    }))
    .sort((a, b) => {
      const place = a.keys.findIndex((key, index) => key !== b.keys[index]);
      return place < 0 ? 0 : (a.keys[place] ?? '') < (b.keys[place] ?? '') ? -1 : 1;
    })
    .map(({ order }) => order);
}

export interface RegistrationOrderGroup {
  readonly name: string;
  /** Oldest first. */
  readonly orders: readonly JsonRecord[];
  readonly unpaidTotal: number;
  readonly payableCount: number;
}

export function groupOrdersByRegistrationName(orders: readonly JsonRecord[]): readonly RegistrationOrderGroup[] {
  const groups = new Map<string, JsonRecord[]>();
  for (const order of orders) {
    const name = readOrderRegistrationName(order) || NO_REGISTRATION_NAME;
    const group = groups.get(name);
    if (group) group.push(order);
    else groups.set(name, [order]);
  }
  return [...groups]
    .map(([name, members]) => ({
      name,
      orders: sortSupplierOrdersOldestFirst(members),
      unpaidTotal: sumVerifiedOutstandingDebtTzs(members),
      payableCount: members.filter(isSupplierOrderPayable).length,
    }))
    .sort((a, b) => compareIgnoringCase(a.name, b.name));
}

/** Such as "#SO-0118 · 2026-05-02 · Example Transport · stock". */
export function formatSupplierOrderPayLabel(order: JsonRecord): string {
  const facts = [readOrderSortDate(order), readOrderRegistrationName(order), fieldText(order.order_type)];
  return joinFilled([`#${readOrderNumber(order)}`, ...facts], ' · ');
}

/** Replaces orders by their reloaded versions. Reloaded orders that aren't in the list are not added. */
export function replaceSupplierOrdersById(
  current: readonly JsonRecord[],
  fresh: readonly JsonRecord[],
): readonly JsonRecord[] {
  if (fresh.length === 0) return current;
  const byId = new Map(fresh.map((order) => [readStockOrderId(order), order]));
  byId.delete('');
  return current.map((order) => byId.get(readStockOrderId(order)) ?? order);
}

/** Adds the next page, without orders that are already there. */
export function mergeSupplierOrderPages(
  current: readonly JsonRecord[],
  next: readonly JsonRecord[],
): readonly JsonRecord[] {
  const known = new Set(['', ...current.map(readStockOrderId)]);
  const added = next.filter((order) => {
    const id = readStockOrderId(order);
    const isNew = !known.has(id);
    known.add(id);
    return isNew;
  });
  return [...current, ...added];
}
