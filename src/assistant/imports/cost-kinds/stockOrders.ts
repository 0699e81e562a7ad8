import { loadStockOrders } from '@/assistant/answers/reading/companyLists';
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { dayNumber, MOST_DAYS_APART } from '@/assistant/money/booking/paymentsInBooks';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';
import {
  isSupplierOrderPayable,
  readOrderNumber,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';

type Rows = readonly ExpenseImportRow[];

/** What the company has ordered for its store stands in the books as an order, and is no cost of a truck. */
export interface BookedOrder {
  readonly number: string;
  readonly total: number;
  readonly unpaid: number;
}

const numbersIn = (text: string) => text.toUpperCase().match(/[A-Z]+[-/ ]?\d{3,}/g) ?? [];
const plain = (number: string) => number.toUpperCase().replace(/[^A-Z\d]/g, '');

const bookedOrder = (order: JsonRecord, listed: number): BookedOrder => {
  const [total, unpaid] = [totalOf(order), readOrderUnpaidTzs(order)];
  // Whoever lists what is owed has the open rest of it.
  return { number: readOrderNumber(order), total: listed === unpaid ? unpaid : total, unpaid };
};

const totalOf = ({ total_order_price }: JsonRecord) => Math.round(amountValue(fieldText(total_order_price)));

const IN_STORE: ReadonlySet<CostKind | null> = new Set<CostKind>(['spares', 'tyres', 'oil']);

/** Bought for a truck, of what stores have, too. */
const isOfGoods = ({ supplierId, order, expenseTypeLabel }: ExpenseImportRow) =>
  supplierId !== undefined && !order && IN_STORE.has(costKindIn(expenseTypeLabel));

/** Without a truck, what a supplier has sold on just one day, together. */
function billsWithoutTruck(rows: Rows): readonly Rows[] {
  const bills = new Map<string, ExpenseImportRow[]>();
  for (const row of rows) {
    const { file, supplierId } = row;
    if (!supplierId || row.order || plateOfLine(file)) continue;
    const key = `${supplierId} ${file.expenseDate} ${file.documentNumber ?? ''}`;
    bills.set(key, [...(bills.get(key) ?? []), row]);
  }
  return [...bills.values()];
}

/**
 * The lines that are orders which the books have: by their number, else by who has sold them, when, and what they come to. An order
 * stands for one line, or for all of one bill.
 */
export async function withOrders(
  rows: Rows,
  printed: readonly ExpenseFileRow[],
  token: string,
): Promise<readonly ExpenseImportRow[]> {
  // Where others have their truck, "SO-0118" may stand.
  const named = ({ documentNumber = '', description, truckHint, beside = '' }: ExpenseFileRow) =>
    numbersIn([documentNumber, description, truckHint, beside].join(' · ')).map(plain);
  const mayBeOrder =
    billsWithoutTruck(rows).length > 0 || rows.some(isOfGoods) || printed.some((line) => named(line).length > 0);
  const orders = mayBeOrder ? await loadStockOrders(token).catch(() => []) : [];
  const byNumber = new Map(orders.map((order) => [plain(readOrderNumber(order)), order]));
  const left = new Set(orders);
  const numbered = rows.map((row, at): ExpenseImportRow => {
    const line = printed[at] ?? row.file;
    const order = named(line)
      .map((number) => byNumber.get(number))
      .find((each) => each !== undefined);
    const booked = order && bookedOrder(order, line.total);
    // Beside a truck, the amount has to prove it as well.
    if (!booked || (plateOfLine(line) && booked.total !== line.total)) return row;
    left.delete(order);
    return { ...row, order: booked };
  });
  const orderOf = ({ supplierId, file }: ExpenseImportRow, sum: number) =>
    [...left].find(
      (each) =>
        readOrderSupplierId(each) === supplierId &&
        totalOf(each) === sum &&
        Math.abs(dayNumber(readOrderSortDate(each)) - dayNumber(file.expenseDate)) <= MOST_DAYS_APART,
    );
  const found = new Map<ExpenseImportRow, BookedOrder>();
  const bills = billsWithoutTruck(numbered);
  for (const bill of [...bills.flatMap((lines) => lines.map((row) => [row])), ...bills]) {
    const [first] = bill;
    if (!first || bill.some((row) => found.has(row))) continue;
    const sum = bill.reduce((all, { file }) => all + file.total, 0);
    const order = orderOf(first, sum);
    if (!order) continue;
    left.delete(order);
    for (const row of bill) found.set(row, { ...bookedOrder(order, sum), total: row.file.total });
  }
  return numbered.map((row) => {
    if (found.has(row)) return { ...row, order: found.get(row) };
    const like = isOfGoods(row) ? orderOf(row, row.file.total) : undefined;
    const isOpen = like !== undefined && left.delete(like) && isSupplierOrderPayable(like);
    return isOpen ? { ...row, mayBeOrder: bookedOrder(like, row.file.total) } : row;
  });
}

/** Above the yes: whoever books a truck's tyres while their order is open owes them twice. */
export const ordersLike = (rows: readonly (readonly [number, ExpenseImportRow])[]): readonly string[] =>
  rows.flatMap(([line, { mayBeOrder, file }]) =>
    mayBeOrder?.total === file.total
      ? `⚠️ Order ${mayBeOrder.number} (${formatMoneyWhole(mayBeOrder.unpaid)}) bado haijalipwa: ni mstari ${line}? Basi sema "mstari ${line} ruka".`
      : [],
  );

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
