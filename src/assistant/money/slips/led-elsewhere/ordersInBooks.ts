import { type Order, orderNumber, readOrders } from '@/assistant/answers/orders/unpaidOrders';
import { loadStockOrders, loadUnpaidOrders } from '@/assistant/answers/reading/companyLists';
import { isOnPapers, isSamePayee } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { stockOrdersOn } from '@/assistant/money/slips/on-papers/noPayment';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { orderPaymentList, verifiedPaymentDate } from '@/records/orders/paymentDates';

/** The only order of parts, up to a day, for which somebody on a slip is owed just the sum that it names */
export async function orderOfSum(
  slip: SlipBatchItem,
  token: string,
  lastDay = businessDay(),
): Promise<Order | undefined> {
  const { amount, amountsFound = [] } = slip.hints;
  const [sum, otherSum] = amount ? [amount] : amountsFound;
  const orders = sum && !otherSum ? await loadUnpaidOrders(token).catch(() => []) : [];
  const [order, another] = readOrders(orders, businessDay()).filter(
    ({ unpaid, supplier, day }) =>
      unpaid === sum &&
      day <= lastDay &&
      (isOnPapers([slip], supplier) || isSamePayee(slip.hints.beneficiary, supplier)),
  );
  return another ? undefined : order;
}

/** A bill for it is that order's, though it has no number of ours. */
async function withOrderOwed(slip: SlipBatchItem, token: string): Promise<SlipBatchItem> {
  const order = await orderOfSum(slip, token);
  return order ? { ...slip, isOfOrder: true, order: order.number } : slip;
}

/** Sellers have "SO-" numbers of their own: only one of the company's orders is what a receipt has paid. */
export async function withOrderKnown(slip: SlipBatchItem, token: string): Promise<SlipBatchItem> {
  const numbers = stockOrdersOn(slip);
  if (numbers.length === 0 && slip.hints.isUnpaid && !slip.hints.truckPlate) return withOrderOwed(slip, token);
  const orders = numbers.length > 0 ? await loadStockOrders(token).catch(() => []) : [];
  const isKnown =
    numbers.length > 0 && numbers.every((number) => orders.some((order) => orderNumber(order) === number));
  return isKnown ? { ...slip, isOfOrder: true } : slip;
}

/** Order payments are written down elsewhere: whether the books have one of that day and amount already. */
export async function withOrderInBooks(read: SlipBatchItem, token: string): Promise<SlipBatchItem> {
  const slip = await withOrderKnown(read, token);
  const { amount, date } = slip.hints;
  const [number, another] = stockOrdersOn(slip);
  if (!number || another || !amount || !date) return slip;
  const orders = await loadStockOrders(token).catch(() => []);
  const id = fieldText(orders.find((order) => orderNumber(order) === number)?.id);
  const order = id ? await fetchAuthedResource(apiPath`/stock-orders/${id}`, token).catch(() => null) : null;
  const payments = isJsonRecord(order) ? orderPaymentList(order).filter(isJsonRecord) : [];
  const isIt = (payment: (typeof payments)[number]) =>
    amountValue(payment.amount_paid) === amount && verifiedPaymentDate(payment).label === date;
  return payments.some(isIt) ? { ...slip, isOrderInBooks: true } : slip;
}
