/*
 * Tells which imported lines are goods that a supplier sold for the store, and books them as stock
 * orders. withStoreGoods marks such a line with `ofStore`, which has an empty id while the
 * ordering company is unknown, and companyChips then offers the companies to choose from. Once
 * isStoreOrder holds, orderWith gathers the ready lines of the same bill, and postStoreOrder sends
 * them as one order.
 */
import { moduleTitle } from '@/assistant/actions/moduleAccess';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  lineAt,
  type OrderingCompany,
} from '@/assistant/imports/importTypes';
import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { stockOrderSubmission } from '@/records/orders/stockOrderSubmission';
import { registrationNameLabel } from '@/records/trucks/registrationNames';

type Rows = readonly ExpenseImportRow[];

/**
 * The letter checks on both sides keep "restore" and "storey" out, while "stoo" and "stooni" both
 * match.
 */
const STORE = /(?<!\p{L})(?:stores?|stoo(?:ni)?|stock|ghala(?:ni)?|godown|warehouse)(?!\p{L})/iu;
export const saysStore = (words: string) => STORE.test(words);
/** As corrections say it */
export const OF_STORE_ORDER = 'aina store';

/** Those under whose names goods are ordered. */
export const companiesOf = (rows: readonly JsonRecord[]): readonly OrderingCompany[] =>
  rows.flatMap((row) => {
    const [id, label] = [fieldText(row.id), registrationNameLabel(row)];
    // A company without a label must not get through: companyIn would find an empty label in every
    // text.
    return id && label ? { id, label } : [];
  });

/**
 * An empty id differs from no `ofStore` at all: the goods are the store's, but whose order it is
 * still has to be asked.
 */
const NOBODY: OrderingCompany = { id: '', label: '' };

/** The only company that a text names. */
export function companyIn(text: string, companies: readonly OrderingCompany[] = []): OrderingCompany {
  // Two matches are enough to know that the text doesn't settle it, so NOBODY comes back and the
  // question stays open.
  const [only, another] = companies.filter(({ label }) => text.toLowerCase().includes(label.toLowerCase()));
  return only && !another ? only : NOBODY;
}

/** Goods of a supplier that the paper, or whoever hands it over, calls the store's. */
export function withStoreGoods(
  rows: Rows,
  printed: readonly ExpenseFileRow[],
  { words, madeOutTo }: { readonly words: string; readonly madeOutTo: OrderingCompany },
): Rows {
  return rows.map((row, at) => {
    // Paired by position, so `printed` has to be in the order of `rows`; a row without a printed
    // line uses its own.
    const { description, truckHint, beside = '', section = '', letterhead = '' } = printed[at] ?? row.file;
    // A supplier whose own name has "Store" in it would otherwise turn every line under its
    // letterhead into store goods.
    const above = letterhead.replace(row.supplierLabel ?? '', ' ');
    const isOfStore = [description, truckHint, beside, section, above, words].some(saysStore);
    // `words` count for the whole list, so this check keeps out lines that have a truck or already
    // stand in the books as an order.
    return isOfStore && row.supplierId && !row.order && !plateOfLine(row.file) ? { ...row, ofStore: madeOutTo } : row;
  });
}

/** It is booked as an order, which is paid later. */
export const isStoreOrder = ({ ofStore, order, expenseTypeId, supplierId, paidBy, file, dollars }: ExpenseImportRow) =>
  Boolean(ofStore?.id && supplierId && expenseTypeId) &&
  !hasPaid(paidBy, supplierId) &&
  (order ?? dollars ?? file.currency ?? file.doubt) === undefined &&
  file.total > 0;

export function storeReason({ ofStore, paidBy, supplierId }: ExpenseImportRow, line: number): string {
  // Payment is looked at first: paid goods can't be booked here as an order, so asking for the
  // company would lead nowhere.
  if (hasPaid(paidBy, supplierId))
    return ` — ni ya store, na imelipwa: order yake na malipo viandike kwenye ${moduleTitle('stock-orders')}`;
  if (!ofStore?.id) return ` — ni ya store. Order ni ya kampuni gani? Sema "mstari ${line} ni ya store ya …"`;
  return ' — ni ya store, na aina yake haijulikani';
}

/** Under which company's name goods are ordered, where the first line waits for that. */
export function companyChips({ rows, companies = [] }: ExpenseImportSession): readonly string[] {
  // Only the empty id waits for an answer; undefined means that the line isn't the store's.
  const at = rows.findIndex(
    ({ ofStore, isSkipped, status }) => ofStore?.id === '' && !isSkipped && status !== 'posted_ok',
  );
  return at < 0 ? [] : companies.map(({ label }) => `mstari ${lineAt(rows, at)} ni ya store ya ${label}`);
}

/** The lines of one bill are one order: its first line, and all of them. */
export function orderWith(rows: Rows, ready: readonly number[], position: number): readonly number[] {
  const row = rows[position];
  // Lines without a document number share a bill when supplier, company and day agree, as the
  // missing number joins as an empty text.
  const billOf = ({ supplierId, ofStore, file }: ExpenseImportRow) =>
    [supplierId, ofStore?.id, file.expenseDate, file.documentNumber].join(' ');
  if (!row || !isStoreOrder(row)) return [position];
  // Only positions in `ready` are taken, so a line of the bill that isn't ready stays out of the
  // order and its total.
  return ready.filter((at) => rows[at] && isStoreOrder(rows[at]) && billOf(rows[at]) === billOf(row));
}

export function postStoreOrder(
  sendOnce: SendOnce,
  goods: Rows,
  { token, title, item }: { readonly token: string; readonly title: string; readonly item: string },
): Promise<Booked> {
  // Supplier, company and day are read from the first line alone, so `goods` must be of one bill,
  // as orderWith gathers them.
  const [first] = goods;
  const body = {
    supplier_id: first?.supplierId,
    order_person: first?.ofStore?.id,
    order_type: 'stock',
    order_date: first?.file.expenseDate,
    total_order_price: goods.reduce((sum, { file }) => sum + file.total, 0),
    description: [first?.file.documentNumber, ...goods.map(({ file }) => file.description)].filter(Boolean).join(', '),
    ordered_items: goods.map(({ expenseTypeId, file: { qty, unitPrice, total } }) => ({
      id: expenseTypeId,
      quantity: qty,
      price: unitPrice,
      total_price: total,
    })),
  };
  return sendOnce.submit({ ...stockOrderSubmission(token, body), title }, item);
}
