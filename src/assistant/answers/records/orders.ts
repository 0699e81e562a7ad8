import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import {
  readOrderNumber,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { orderSupplierName } from '../orders/unpaidOrders';
import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { loadOrderPayments, loadStockOrders } from '../reading/companyLists';
import { inShillings, type RecordList } from './recordList';
import { isWithin, scopeOf, type TellRecords } from './recordsAnswer';

const isUnpaid = (order: JsonRecord) => readOrderUnpaidTzs(order) > 0;
const UNPAID = ['hazijalipwa', isUnpaid] as const;

/** What was ordered from suppliers. */
export const orders: RecordList<JsonRecord> = {
  title: 'Order',
  moduleId: 'stock-orders',
  read: (token) => loadStockOrders(token),
  only: [{ unpaid: UNPAID, owing: UNPAID, debt: UNPAID, paid: ['zilizolipwa', (order) => !isUnpaid(order)] }],
  of: {
    supplier: (order) => [orderSupplierName(order), readOrderSupplierId(order)],
    company: (order) => [readOrderRegistrationName(order)],
    number: (order) => [readOrderNumber(order)],
  },
  dayOf: (order) => readOrderSortDate(order).slice(0, 10),
  moneyOf: (order, says) =>
    inShillings(
      ['unpaid', 'owing', 'debt'].some((word) => says.includes(word))
        ? readOrderUnpaidTzs(order)
        : readableAmount(order.total_order_price),
    ),
  lineOf(order) {
    const what = fieldText(order.description);
    const state = isUnpaid(order) ? `bado ${tzs(readOrderUnpaidTzs(order))}` : 'imelipwa';
    const day = readOrderSortDate(order).slice(0, 10);
    return `${readOrderNumber(order)} · ${day} · ${orderSupplierName(order)}${what && ` · ${what}`} · ${tzs(readableAmount(order.total_order_price))} · ${state}`;
  },
  cellsOf: (order) => order,
};

/** What a supplier got from the company: for orders, and as money that was paid in ahead. */
export const tellPaidToSupplier: TellRecords = async (token, asked) => {
  const ids = new Set(asked.names.map(({ id }) => id));
  const [all, payments, funds] = await Promise.all([
    loadStockOrders(token),
    loadOrderPayments(token),
    Promise.all([...ids].map((id) => fetchSupplierFunds(token, id))),
  ]);
  const own = new Set(all.filter((order) => ids.has(readOrderSupplierId(order))).map((order) => fieldText(order.id)));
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
