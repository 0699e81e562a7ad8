import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readOrderNumber } from '@/records/orders/stockOrders';

import { loadStockOrders } from '../answers/reading/companyLists';

/** What the company has ordered for its store stands in the books as an order, and is no cost of a truck. */
export interface BookedOrder {
  readonly number: string;
  readonly total: number;
}

const numbersIn = (text: string) => text.toUpperCase().match(/[A-Z]+[-/ ]?\d{3,}/g) ?? [];
const plain = (number: string) => number.toUpperCase().replace(/[^A-Z\d]/g, '');

/** Finds the orders that a supplier's lines name by their numbers. */
export async function orderFinder(
  token: string,
  lines: readonly ExpenseFileRow[],
): Promise<(line: ExpenseFileRow) => BookedOrder | undefined> {
  // Where others have their truck, "SO-0118" may stand.
  const named = ({ documentNumber = '', description, truckHint, beside = '' }: ExpenseFileRow) =>
    numbersIn([documentNumber, description, truckHint, beside].join(' · ')).map(plain);
  const orders: readonly JsonRecord[] = lines.some((line) => named(line).length > 0)
    ? await loadStockOrders(token).catch(() => [])
    : [];
  const byNumber = new Map(
    orders.map((order) => [plain(readOrderNumber(order)), { order, number: readOrderNumber(order) }]),
  );
  return (line) => {
    const found = named(line).flatMap((number) => byNumber.get(number) ?? [])[0];
    return found && { number: found.number, total: Math.round(amountValue(fieldText(found.order.total_order_price))) };
  };
}
