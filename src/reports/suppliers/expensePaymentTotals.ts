import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, fieldTexts, firstFilledText, prefixFields } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { numericCell } from '@/reports/writers/recordSheet';
import type { ReportCell } from '@/reports/writers/reportModel';

const AMOUNT = fieldList('total_amount', 'amount');
const PAID = fieldList('paid_amount', 'amount_paid', 'paid', 'total_paid');
const UNPAID = fieldList('unpaid_amount', 'balance_amount', 'due_amount', 'remaining_amount');
const PAID_WORDS = ['paid', 'closed', 'fully_paid', 'completed'];

const TYPE_RECORDS = ['type_name', 'typeName', 'expense_name', 'name'].flatMap((name) => [
  `expenseType.${name}`,
  `expense_type.${name}`,
]);
const TYPE = fieldList(
  ...TYPE_RECORDS,
  'expense_type_label',
  'type_label',
  'category_label',
  'expense_type_name',
  'type_name',
  'expense_type',
  'type',
  'category',
  'expense_type_id',
);

const PLATES = ['registration_number', 'reg_number', 'plate_number', 'plate', 'truck_number'];
const TRUCK = fieldList(
  'truck_registration_number',
  'registration_number',
  'plate_number',
  'truck_number',
  'truck_no',
  'truck_registration',
  'truck_reg_number',
  ...prefixFields('truck', ['registration_number', 'reg_number', 'plate_number', 'plate', 'code', 'truck_number']),
  ...prefixFields('trip.truck', ['registration_number', 'plate_number', 'truck_number']),
  ...prefixFields('route.trip.truck', PLATES),
  'truck_name',
);

const ORDER_NUMBER = fieldList(
  'order_number',
  'order_no',
  'stock_order_number',
  'order.order_number',
  'stock_order.order_number',
);
const ITEM_NAMES = [
  'item_name',
  'product_name',
  'stock_name',
  'name',
  'description',
  'order_number',
  'reference',
  'notes',
];
const ITEM = fieldList(
  ...['stock_order', 'stockOrder', 'order', 'stock_item', 'stockItem', 'stock'].flatMap((record) =>
    prefixFields(record, ITEM_NAMES),
  ),
  'stock_item_name',
  'item_name',
  'product_name',
  'stock_name',
  'order_number',
  'order_no',
  'stock_order_number',
  'purchase_order_number',
);
const STOCK_HINT = fieldList('expense_type_name', 'expense_type', 'category', 'type');
const NARRATION = fieldList('description', 'narration', 'notes');
const QUANTITY = fieldList('item_number', 'quantity', 'qty', 'item_qty');
const UNIT_PRICE = fieldList('item_price', 'unit_price', 'price', 'rate');

/** What an expense cost and how much of it is paid, in whole shillings. */
export interface ExpensePaymentTotals {
  /** Null if the server sends no amount. */
  readonly amount: number | null;
  readonly paid: number;
  readonly unpaid: number;
  readonly overpaid: number;
}

export function readExpensePaymentTotals(expense: JsonRecord): ExpensePaymentTotals {
  const amount = firstFigure(expense, AMOUNT);
  const owed = Math.max(0, amount ?? 0);
  const paid = Math.max(0, firstFigure(expense, PAID) ?? (isExpenseMarkedPaid(expense.status) ? owed : 0));
  const unpaid = Math.max(0, firstFigure(expense, UNPAID) ?? owed - paid);
  return { amount, paid, unpaid, overpaid: Math.max(0, paid - owed) };
}

function firstFigure(expense: JsonRecord, fields: typeof AMOUNT): number | null {
  const figure = fieldTexts(expense, fields)
    .filter((text) => text !== '')
    .map(amountValue)
    .find(Number.isFinite);
  return figure === undefined ? null : Math.round(figure);
}

export function isExpenseMarkedPaid(status: unknown): boolean {
  return PAID_WORDS.includes(fieldText(status).toLowerCase());
}

/** For exported tables. Unlike `readExpenseTypeLabel` for lists on screens, it falls back to the expense's category. */
export function readExpenseTypeLabel(expense: JsonRecord): string {
  const own = fieldText(expense.expense_type);
  const label = own && !looksLikeUuid(own) ? own : firstFilledText(expense, TYPE);
  return label && !looksLikeUuid(label) ? label : 'Expense';
}

export function readExpenseTruckReg(expense: JsonRecord): string {
  return firstFilledText(expense, TRUCK);
}

export function readExpenseOrderNumberForExport(expense: JsonRecord): string {
  return firstFilledText(expense, ORDER_NUMBER);
}

/** What was bought. If a stock expense names no item, its description is used. */
export function readExpenseStockOrOrderLabel(expense: JsonRecord): string {
  const item = firstFilledText(expense, ITEM);
  if (item) return item;
  const isStock = /stock|inventory|order/i.test(firstFilledText(expense, STOCK_HINT));
  return isStock ? readExpenseNarration(expense).slice(0, 120) : '';
}

export function readExpenseNarration(expense: JsonRecord): string {
  return firstFilledText(expense, NARRATION);
}

export function expenseQuantityCell(expense: JsonRecord): ReportCell {
  return numericCell(firstFilledText(expense, QUANTITY));
}

export function expenseUnitPriceCell(expense: JsonRecord): ReportCell {
  return numericCell(firstFilledText(expense, UNIT_PRICE));
}
