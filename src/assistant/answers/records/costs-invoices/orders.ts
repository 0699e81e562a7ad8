/*
 * Describes stock orders to the assistant as a record list: how they are loaded, filtered, summed
 * and told. The words of a question steer it: meant rewrites them, and read picks a loader by
 * them. What is paid is worked out from the total and the unpaid rest, so billOf stands behind the
 * paid filters and the sums. The text of itemsOf serves the details, the lines, the table and the
 * tyre test alike.
 */
import { orderSupplierName } from '@/assistant/answers/orders/unpaidOrders';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { loadOrdersWithItems, loadStockOrders } from '@/assistant/answers/reading/companyLists';
import type { RecordList, Said } from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import {
  readOrderNumber,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
} from '@/records/orders/stockOrders';
import { howAllPaid, isPaid, isPaidInPart, moneyOfBill, paidPartOf, withPaidPart } from './bill';
import { COST_WORDS } from './expenses';

const isUnpaid = (order: JsonRecord) => readOrderUnpaidTzs(order) > 0;
/**
 * The paid part is derived by taking the unpaid rest off the total: 1,000,000 with 400,000 unpaid
 * gives 600,000 paid.
 */
function billOf(order: JsonRecord) {
  const amount = readableAmount(order.total_order_price);
  return { amount, paid: amount - readOrderUnpaidTzs(order) };
}
const UNPAID = ['hazijalipwa', isUnpaid] as const;

/**
 * Decides for read which loader is used. Tyres and spares are listed because isOfTyres tests the
 * item text, so a new word whose filter or field needs ordered_items belongs here too.
 */
const isOfItems = ({ says, names, number, period, search = [], ofEach, columns }: AskedRecords) =>
  ofEach?.says.includes('details') ||
  columns !== undefined ||
  ['which', 'last', 'longest', 'details', 'file', 'tyres', 'spares'].some((word) => says.includes(word)) ||
  names.some(({ kind }) => kind === 'item') ||
  number !== undefined ||
  period !== undefined ||
  search.length > 0;

/** "12 × Engine oil 20 l", where its description doesn't say so. */
function itemsOf(order: JsonRecord): string {
  const items = recordsIn(order.ordered_items).map(
    (item) => `${readableAmount(item.quantity)} × ${fieldText(item.item_name)}`,
  );
  // No items give an empty text, and then the order's description is told in their place.
  return items.join(', ') || fieldText(order.description);
}

/** "How many tarpaulins did we order?": one order may have several. */
function piecesOf(all: readonly JsonRecord[], names: AskedRecords['names']): readonly string[] {
  const items = all.flatMap(({ ordered_items }) => recordsIn(ordered_items));
  return names.flatMap(({ kind, name }) => {
    // Names have to match exactly, and the items of all orders are counted together: 5 in one
    // order and 7 in another give 12.
    const own = items.filter(({ item_name }) => fieldText(item_name) === name);
    return kind === 'item' ? `• Idadi ya ${name}: ${sumOf(own, ({ quantity }) => readableAmount(quantity))}` : [];
  });
}

function howPaid(order: JsonRecord): string {
  const total = tzs(readableAmount(order.total_order_price));
  return isUnpaid(order) ? `bado ${tzs(readOrderUnpaidTzs(order))} kati ya ${total}` : `imelipwa yote, ${total}`;
}

const DEBT: Said = ['unpaid', 'owing', 'owed', 'debt', 'balance'];

/** What one of each costs. */
function priceOfOne(order: JsonRecord): string {
  const [item, another] = recordsIn(order.ordered_items);
  // With one piece the total is its price already, and with several items no single price would
  // fit. An order of 4 at 500,000 each tells 500,000 beside its total.
  return item && !another && readableAmount(item.quantity) > 1 ? `moja ${tzs(readableAmount(item.price))}` : '';
}

const priceOf = (order: JsonRecord) =>
  joinFilled([tzs(readableAmount(order.total_order_price)), priceOfOne(order)], ', ');

/**
 * One tyre item is enough to make the whole order one of tyres. Spares are exactly the rest, so a
 * mixed order isn't among them.
 */
const isOfTyres = (order: JsonRecord) => COST_WORDS.tyres[1].test(itemsOf(order));

/** What was ordered from suppliers. */
export const orders: RecordList<JsonRecord> = {
  title: 'Order',
  fields: {
    suppliers: { called: 'supplier', by: ['who'], of: orderSupplierName },
    details: {
      called: '',
      // Where only what is left to pay is told, its price was asked for all the same.
      of: (order, says, question) =>
        joinFilled(
          [itemsOf(order), question.says.includes('amount') && !says.includes('amount') && priceOfOne(order)],
          ', ',
        ),
    },
    paid: { called: '', by: [...DEBT, 'paidOut'], of: howPaid },
    amount: { called: '', of: priceOf },
    when: { called: '', of: (order) => readOrderSortDate(order).slice(0, 10) },
  },
  moduleId: 'stock-orders',
  // A numbered order returns early, so its "paidOut" and "count" stay as they were said.
  meant({ says, ...asked }) {
    // "Imebaki kiasi gani?" asks for no price.
    if (asked.number)
      return {
        ...asked,
        says: says.some((said) => DEBT.includes(said)) ? says.filter((said) => said !== 'amount') : says,
      };
    // "Order za Oktoba tumelipa ngapi?" asks for the money.
    const isOfMoney = says.includes('paidOut');
    // What was said as "paidOut", "count" and "which" goes on as "which", "paid" and "amount".
    const others = says.filter((said) => said !== 'paidOut' && said !== 'count');
    return { ...asked, says: withPaidPart(isOfMoney ? [...others, 'paid', 'amount'] : says) };
  },
  // Sums need no items.
  read: (token, asked) => (isOfItems(asked) ? loadOrdersWithItems(token) : loadStockOrders(token)),
  only: [
    {
      unpaid: UNPAID,
      owing: UNPAID,
      owed: UNPAID,
      debt: UNPAID,
      paid: ['zilizolipwa', (order) => isPaid(billOf(order))],
    },
    { half: ['zilizolipwa sehemu', (order) => isPaidInPart(billOf(order))] },
    { tyres: ['za matairi', isOfTyres], spares: ['za vipuri', (order) => !isOfTyres(order)] },
  ],
  of: {
    supplier: (order) => [orderSupplierName(order), readOrderSupplierId(order)],
    company: (order) => [readOrderRegistrationName(order)],
    item: (order) => recordsIn(order.ordered_items).map((item) => fieldText(item.item_name)),
    number: (order) => [readOrderNumber(order)],
  },
  ofShown: {
    where: { called: '', of: orderSupplierName },
    enteredBy: { called: 'iliagiza', of: readOrderRegistrationName },
  },
  dayOf: (order) => readOrderSortDate(order).slice(0, 10),
  // For "balance" all other words give way to "unpaid". The lines of more do the same, so the two
  // have to change together.
  moneyOf: (order, says) => moneyOfBill(billOf(order), says.includes('balance') ? ['unpaid'] : says),
  total: (all, says) => paidPartOf(all.map(billOf), says),
  // Of a single one, its line tells.
  more: (all, { says, names }) =>
    all.length > 1
      ? [...piecesOf(all, names), ...howAllPaid(all.map(billOf), says.includes('balance') ? ['unpaid'] : says)]
      : [],
  lineOf(order) {
    const what = itemsOf(order);
    const state = isUnpaid(order) ? `bado ${tzs(readOrderUnpaidTzs(order))}` : 'imelipwa';
    const day = readOrderSortDate(order).slice(0, 10);
    // Without items or a description, that part goes together with its separator.
    return `${readOrderNumber(order)} · ${day} · ${orderSupplierName(order)}${what && ` · ${what}`} · ${tzs(readableAmount(order.total_order_price))} · ${state}`;
  },
  // The nested item list is taken out of the row and handed back to itemsOf, so its cell holds
  // plain text.
  cellsOf: ({ ordered_items, ...order }) => ({
    ...order,
    supplier: orderSupplierName(order),
    items: itemsOf({ ...order, ordered_items }),
  }),
};
