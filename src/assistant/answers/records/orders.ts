import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import {
  readOrderNumber,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { orderSupplierName } from '../orders/unpaidOrders';
import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { loadOrderPayments, loadStockOrders } from '../reading/companyLists';
import { isNamed, isWithin, rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const MOST = 8;
const dayOf = (order: JsonRecord) => readOrderSortDate(order).slice(0, 10);
const totalOf = ({ total_order_price }: JsonRecord) => readableAmount(total_order_price);

/** The orders of a supplier or of some days, or one by its number. */
export const tellOrders: TellRecords = async (token, asked) => {
  const { number, says } = asked;
  const orders = (await loadStockOrders(token))
    .filter((order) =>
      number
        ? readOrderNumber(order).toLowerCase() === number.toLowerCase()
        : isNamed(asked, 'supplier', orderSupplierName(order), readOrderSupplierId(order)) &&
          isWithin(dayOf(order), asked),
    )
    .filter((order) => !says.includes('unpaid') || readOrderUnpaidTzs(order) > 0)
    .filter((order) => !says.includes('paid') || readOrderUnpaidTzs(order) === 0)
    .sort((a, b) => dayOf(b).localeCompare(dayOf(a)))
    .slice(0, says.includes('last') ? 1 : undefined);
  const state = says.includes('unpaid') ? ' hazijalipwa' : says.includes('paid') ? ' zilizolipwa' : '';
  const scope = number ?? scopeOf(asked);
  const title = `Order${state}${scope && ` — ${scope}`}`;
  if (orders.length === 0) return { message: `${title}: hakuna.` };
  const lines = orders.map((order) => {
    const unpaid = readOrderUnpaidTzs(order);
    const what = fieldText(order.description);
    return `• ${readOrderNumber(order)} · ${dayOf(order)} · ${orderSupplierName(order)}${what && ` · ${what}`} · ${tzs(totalOf(order))} · ${unpaid > 0 ? `bado ${tzs(unpaid)}` : 'imelipwa'}`;
  });
  return {
    message: [`${title}: ${orders.length} · ${tzs(sumOf(orders, totalOf))}`, ...firstLines(lines, MOST)].join('\n'),
    ...rowsBehind('stock-orders', title, orders, '/stock-orders'),
  };
};

/** What a supplier got from the company: for orders, and as money that was paid in ahead. */
export const tellPaidToSupplier: TellRecords = async (token, asked) => {
  const ids = new Set(asked.names.map(({ id }) => id));
  const [orders, payments, funds] = await Promise.all([
    loadStockOrders(token),
    loadOrderPayments(token),
    Promise.all([...ids].map((id) => fetchSupplierFunds(token, id))),
  ]);
  const own = new Set(
    orders.filter((order) => ids.has(readOrderSupplierId(order))).map((order) => fieldText(order.id)),
  );
  const ofOrders = payments
    .filter(({ order_id }) => own.has(fieldText(order_id)))
    .map((payment) => ({
      day: fieldText(payment.payment_date).slice(0, 10),
      amount: readableAmount(payment.amount_paid),
      what: isJsonRecord(payment.order) ? fieldText(payment.order.order_number) : 'order',
    }));
  const ahead = funds
    .flatMap(({ balance_history, bank_topups }) => [...balance_history, ...bank_topups])
    .map((entry) => ({
      day: (fieldText(entry.date) || fieldText(entry.created_at)).slice(0, 10),
      amount: readableAmount(entry.amount),
      what: 'kwenye salio lao',
    }));
  const scope = scopeOf(asked);
  const linesOf = (title: string, paid: typeof ahead) => {
    const within = paid.filter(({ day }) => isWithin(day, asked)).sort((a, b) => b.day.localeCompare(a.day));
    if (within.length === 0) return [`• ${title}: hakuna`];
    return [
      `• ${title}: ${within.length} · ${tzs(sumOf(within, ({ amount }) => amount))}`,
      ...firstLines(
        within.map(({ day, amount, what }) => `   ${day} · ${what} · ${tzs(amount)}`),
        4,
      ),
    ];
  };
  return {
    message: [
      `Tulicholipa ${scope}:`,
      ...linesOf('Malipo ya order', ofOrders),
      ...linesOf('Pesa tulizoweka', ahead),
    ].join('\n'),
  };
};
