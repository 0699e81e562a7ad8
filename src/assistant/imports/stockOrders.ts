import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readOrderNumber } from '@/records/orders/stockOrders';

import { loadStockOrders } from '../answers/reading/companyLists';

/** An order for the company's store. The books have it as an order, and not as a truck's cost. */
export interface BookedOrder {
  readonly number: string;
  readonly total: number;
}

const numbersIn = (text: string) => text.toUpperCase().match(/[A-Z]+[-/ ]?\d{3,}/g) ?? [];
const plain = (number: string) => number.toUpperCase().replace(/[^A-Z\d]/g, '');

/** Finds orders by the order numbers in a supplier's lines. */
export async function createStockOrderFinder(
  token: string,
  lines: readonly ExpenseFileRow[],
): Promise<(line: ExpenseFileRow) => BookedOrder | undefined> {
  // Some files have "SO-0118" in the column for the truck.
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
