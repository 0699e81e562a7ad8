import { loadStockOrders } from '@/assistant/answers/reading/companyLists';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { isSupplierOrderPayable, readOrderNumber, readOrderUnpaidTzs } from '@/records/orders/stockOrders';

/** What the company has ordered for its store stands in the books as an order, and is no cost of a truck. */
export interface BookedOrder {
  readonly number: string;
  readonly total: number;
  readonly unpaid: number;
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
    if (!found) return undefined;
    const [total, unpaid] = [
      Math.round(amountValue(fieldText(found.order.total_order_price))),
      readOrderUnpaidTzs(found.order),
    ];
    // Whoever lists what is owed has the open rest of it.
    return { number: found.number, total: line.total === unpaid ? unpaid : total, unpaid };
  };
}

/** Of a supplier who lists orders, those that the books have as owed, and the list leaves out, and what all of them come to; null for any other list. */
export async function ordersNotListed(
  { rows, supplierLabel = '' }: Pick<ExpenseImportSession, 'rows' | 'supplierLabel'>,
  token: string,
): Promise<Pick<ExpenseImportSession, 'notOnPaper' | 'owedOnOrders'> | null> {
  const listed = rows.flatMap(({ order }) => order?.number ?? []);
  if (listed.length < 2 || listed.length * 2 <= rows.length) return null;
  const orders = await loadStockOrders(token).catch(() => []);
  const own = normalizeAssistantText(supplierLabel);
  const owed = orders
    .filter(isSupplierOrderPayable)
    .filter(({ supplier }) => isJsonRecord(supplier) && normalizeAssistantText(supplierDisplayName(supplier)) === own);
  const notOnPaper = owed
    .filter((order) => !listed.includes(readOrderNumber(order)))
    .map((order) =>
      [
        readOrderNumber(order),
        fieldText(order.order_date).slice(0, 10),
        formatMoneyWhole(readOrderUnpaidTzs(order)),
      ].join(' · '),
    );
  return { notOnPaper, owedOnOrders: owed.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0) };
}
