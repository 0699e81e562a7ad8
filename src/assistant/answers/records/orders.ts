/*
 * Describes the company's stock orders as a record list, a set of callbacks that load, filter,
 * match, price and print one order at a time. The words of the question steer several of them:
 * they decide whether items are loaded, which orders stay and whether an order counts at its price
 * or at its debt. The helpers above the list work on one raw order and keep no state, so the same
 * order gives the same text in an answer line and in a table cell.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import {
  readOrderNumber,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { readOrderSupplierName } from '../orders/unpaidOrders';
import { tzs } from '../reading/answerTexts';
import { loadOrdersWithItems, loadStockOrders } from '../reading/companyLists';
import { COST_TYPE_FILTERS } from './expenses';
import { buildShillingAmount, type QuestionMeanings, type RecordList } from './recordList';

/**
 * The one test for debt, shared by the filters, the payment text and the order line. An order with
 * exactly 0 unpaid counts as paid.
 */
const isUnpaid = (order: JsonRecord) => readOrderUnpaidTzs(order) > 0;
const UNPAID = ['hazijalipwa', isUnpaid] as const;

/**
 * One match is enough to ask for the fuller load. A question that merely says "unpaid" matches
 * none of these and takes the quicker list.
 */
const isOfItems = ({ says, names, number, period, search = [] }: RecordQuestionDetails) =>
  ['which', 'last', 'tyres', 'spares'].some((word) => says.includes(word)) ||
  names.some(({ kind }) => kind === 'item') ||
  number !== undefined ||
  period !== undefined ||
  search.length > 0;

/** For example "12 × Engine oil 20 l". Without items, the order's description. */
function itemsOf(order: JsonRecord): string {
  const items = readRecords(order.ordered_items).map(
    (item) => `${amountOrZero(item.quantity)} × ${fieldText(item.item_name)}`,
  );
  // No items join to an empty text, which is falsy, so the description takes over.
  return items.join(', ') || fieldText(order.description);
}

function howPaid(order: JsonRecord): string {
  const total = tzs(amountOrZero(order.total_order_price));
  return isUnpaid(order) ? `bado ${tzs(readOrderUnpaidTzs(order))} kati ya ${total}` : `imelipwa yote, ${total}`;
}

const DEBT: QuestionMeanings = ['unpaid', 'owing', 'owed', 'debt', 'balance'];

/** Total price, and the price of one if the order is for several of the same item. */
function priceOf(order: JsonRecord): string {
  // The single price needs exactly one item row with a quantity above 1. Four of one tyre show
  // both prices; one tyre, or two different items, show the total alone.
  const [item, another] = readRecords(order.ordered_items);
  const isOfMany = item !== undefined && another === undefined && amountOrZero(item.quantity) > 1;
  const total = tzs(amountOrZero(order.total_order_price));
  return isOfMany ? `${total}, moja ${tzs(amountOrZero(item.price))}` : total;
}

/**
 * Tests the printed text, so an order without items is judged by its description. Spares are
 * whatever fails this test, so an order is never both.
 */
const isOfTyres = (order: JsonRecord) => COST_TYPE_FILTERS.tyres[1].test(itemsOf(order));

/** Orders that the company has placed with suppliers. */
export const orders: RecordList<JsonRecord> = {
  title: 'Order',
  fields: {
    suppliers: { called: 'supplier', by: ['who'], of: readOrderSupplierName },
    details: { called: '', of: itemsOf },
    paid: { called: '', by: [...DEBT, 'paidOut'], of: howPaid },
    amount: { called: '', of: priceOf },
    when: { called: '', of: (order) => readOrderSortDate(order).slice(0, 10) },
  },
  moduleId: 'stock-orders',
  // "Imebaki kiasi gani?" (how much is left?) asks for the unpaid amount, not for the price.
  meant: ({ says, ...asked }) => ({
    ...asked,
    says: asked.number && says.some((said) => DEBT.includes(said)) ? says.filter((said) => said !== 'amount') : says,
  }),
  // Loads the ordered items only if the question needs them, because they take longer.
  read: (token, asked) => (isOfItems(asked) ? loadOrdersWithItems(token) : loadStockOrders(token)),
  only: [
    { unpaid: UNPAID, owing: UNPAID, owed: UNPAID, debt: UNPAID, paid: ['zilizolipwa', (order) => !isUnpaid(order)] },
    { half: ['zilizolipwa sehemu', (order) => isUnpaid(order) && amountOrZero(order.paid_amount) > 0] },
    { tyres: ['za matairi', isOfTyres], spares: ['za vipuri', (order) => !isOfTyres(order)] },
  ],
  of: {
    supplier: (order) => [readOrderSupplierName(order), readOrderSupplierId(order)],
    company: (order) => [readOrderRegistrationName(order)],
    item: (order) => readRecords(order.ordered_items).map((item) => fieldText(item.item_name)),
    number: (order) => [readOrderNumber(order)],
  },
  dayOf: (order) => readOrderSortDate(order).slice(0, 10),
  // An order of 900 with 300 unpaid counts as 300 when the question has a debt word, and as 900
  // otherwise.
  moneyOf: (order, says) =>
    buildShillingAmount(
      DEBT.some((word) => says.includes(word)) ? readOrderUnpaidTzs(order) : amountOrZero(order.total_order_price),
    ),
  lineOf(order) {
    const what = itemsOf(order);
    const state = isUnpaid(order) ? `bado ${tzs(readOrderUnpaidTzs(order))}` : 'imelipwa';
    const day = readOrderSortDate(order).slice(0, 10);
    // An empty item text adds nothing here, not even its separator.
    return `${readOrderNumber(order)} · ${day} · ${readOrderSupplierName(order)}${what && ` · ${what}`} · ${tzs(amountOrZero(order.total_order_price))} · ${state}`;
  },
  // Takes the nested rows out of the cells and puts their text in instead.
  cellsOf: ({ ordered_items, ...order }) => ({ ...order, items: itemsOf({ ...order, ordered_items }) }),
};
