/*
 * Turns order records from the server into unpaid orders with an age in days, and answers two
 * questions from them: which are long due, and how much is owed per registration name. Both
 * answers load through the same function, which fixes the day, computes the ages and applies the
 * user's words. The reading steps are exported so that the pay-fit answer, the advice and the
 * daily summary use the same names, ages and amounts.
 */
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import {
  NO_REGISTRATION_NAME,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';

import { includesQuery, sumOf, tzs } from '../reading/answerTexts';
import { loadUnpaidOrders } from '../reading/companyLists';
import { daysBetween } from '../reading/days';

/**
 * The answer texts, here and in the advice, write out the 30 days themselves, so they have to
 * change along with this number.
 */
export const LONG_DUE_DAYS = 30;
const MOST = 8;

const ORDER_NUMBER = fieldList('order_number', 'order_no', 'number');

export function readOrderSupplierName(order: JsonRecord): string {
  const { supplier } = order;
  // The nested supplier comes first. The check is needed because `supplier` may be absent or not a
  // record; then the flat field is used.
  return (isJsonRecord(supplier) && fieldText(supplier.supplier_name)) || fieldText(order.supplier_name);
}

export interface UnpaidOrder {
  readonly number: string;
  readonly day: string;
  /** Days since the order date; 0 if the order has no date. */
  readonly age: number;
  readonly supplier: string;
  readonly supplierId: string;
  readonly registration: string;
  readonly unpaid: number;
}

/**
 * The caller passes `today`, so that one answer can use the same day for its ages and its other
 * parts.
 */
export function readUnpaidOrders(orders: readonly JsonRecord[], today: string): readonly UnpaidOrder[] {
  return orders.map((order) => {
    const day = readOrderSortDate(order);
    return {
      number: firstFilledText(order, ORDER_NUMBER) || 'Order',
      day,
      age: daysBetween(day, today),
      supplier: readOrderSupplierName(order) || 'Supplier',
      supplierId: readOrderSupplierId(order),
      registration: readOrderRegistrationName(order) || NO_REGISTRATION_NAME,
      unpaid: readOrderUnpaidTzs(order),
    };
  });
}

export const readUnpaidAmount = ({ unpaid }: UnpaidOrder) => unpaid;

/** The order has been unpaid for 30 days or longer. */
export function isLongDue({ age }: UnpaidOrder): boolean {
  return age >= LONG_DUE_DAYS;
}

/**
 * The words may match the supplier or the registration name. The pay-fit answer passes an empty
 * query and picks its supplier from the result itself.
 */
export async function loadMatchingUnpaidOrders(token: string, query: string): Promise<readonly UnpaidOrder[]> {
  const orders = readUnpaidOrders(await loadUnpaidOrders(token), businessDay());
  return orders.filter(({ supplier, registration }) => includesQuery(query, supplier, registration));
}

export async function answerLongDue(token: string, query: string): Promise<string> {
  // Oldest first; among orders of the same age, the larger amount comes first.
  const orders = (await loadMatchingUnpaidOrders(token, query))
    .filter(isLongDue)
    .sort((a, b) => b.age - a.age || b.unpaid - a.unpaid);
  // With 11 orders, 8 are listed and 3 are named as more. With fewer than 8 this is negative,
  // hence the check for more than 0.
  const more = orders.length - MOST;
  return [
    query ? `Long due — ${query}` : 'Long due orders (30+ days, unpaid)',
    `${orders.length} orders · ${tzs(sumOf(orders, readUnpaidAmount))}`,
    ...orders
      .slice(0, MOST)
      .map(
        ({ number, age, supplier, registration, unpaid }) =>
          `• ${number} · ${age} days · ${supplier} · ${registration} · ${tzs(unpaid)}`,
      ),
    ...(more > 0 ? [`… and ${more} more. Open Long due orders to pay.`] : []),
    ...(orders.length === 0 ? ['No unpaid orders older than 30 days.'] : []),
  ].join('\n');
}

export async function answerUnpaidOrders(token: string, query: string): Promise<string> {
  const orders = await loadMatchingUnpaidOrders(token, query);
  const names = new Map<string, UnpaidOrder[]>();
  // Orders without a registration share one placeholder name, so they form a single group.
  for (const order of orders) names.set(order.registration, [...(names.get(order.registration) ?? []), order]);
  const groups = [...names]
    .map(([name, members]) => ({ name, count: members.length, unpaid: sumOf(members, readUnpaidAmount) }))
    .sort((a, b) => b.unpaid - a.unpaid);
  const more = groups.length - MOST;
  return [
    query ? `Unpaid orders — ${query}` : 'Unpaid orders by registration name',
    `${orders.length} orders · ${tzs(sumOf(orders, readUnpaidAmount))} · stock, direct, and indirect`,
    '',
    ...groups.slice(0, MOST).map(({ name, count, unpaid }) => `• ${name}: ${count} · ${tzs(unpaid)}`),
    ...(more > 0 ? [`… and ${more} more names.`] : []),
    ...(orders.length === 0 ? ['No unpaid orders match.'] : []),
  ].join('\n');
}
