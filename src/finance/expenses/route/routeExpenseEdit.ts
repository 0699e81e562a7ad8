import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { leadingDay } from '@/core/time/leadingDay';
import { editableAmount, editedAmount } from '@/finance/treasury/movements/editedAmount';
import { type ExpenseTypeOption, resolveExpenseTypeDisplayName } from '@/records/expenses/expenseLabels';
import { readExpenseAccountId, readExpenseSupplierId } from '@/records/expenses/expensePayment';

import { type RouteExpenseFields, readExpenseLine } from '../expenseLine';

/** What can be corrected of a route expense, as its form shows it. */
export interface RouteExpenseEditDraft extends RouteExpenseFields {
  readonly description: string;
  readonly status: string;
}

const TYPE_ID = fieldList('expense_type_id', 'expense_type.id', 'expenseType.id');
const QUANTITY = fieldList('item_number', 'quantity');
const PRICE = fieldList('item_price', 'unit_price');
const TOTAL = fieldList('total_amount', 'amount', 'total');
const DATE = fieldList('expense_date', 'date');

/** As booked, decimals included: rounded, 250.5 litres would no longer give their total. */
function bookedLine(expense: JsonRecord) {
  const [quantity, price, total] = [QUANTITY, PRICE, TOTAL].map((fields) => firstAmount(expense, fields));
  const qty = quantity || 1;
  return { qty, total: total ?? 0, price: price || Math.round((total ?? 0) / qty) };
}

function firstAmount(expense: JsonRecord, fields: FieldList): number {
  return (
    fieldTexts(expense, fields)
      .map(readableAmount)
      .find((amount) => amount > 0) ?? 0
  );
}

export function routeExpenseEditDraft(
  expense: JsonRecord,
  types?: readonly ExpenseTypeOption[],
): RouteExpenseEditDraft {
  const { qty, price, total } = bookedLine(expense);
  const type = firstFilledText(expense, TYPE_ID);
  return {
    route_id: fieldText(expense.route_id),
    expense_type_id: type,
    expense_type_query: type && resolveExpenseTypeDisplayName(expense, types),
    item_number: formatDecimalAmountTyping(String(qty), 3),
    item_price: editableAmount(price),
    amount: editableAmount(total),
    expense_date: leadingDay(firstFilledText(expense, DATE)),
    description: fieldText(expense.description),
    status: fieldText(expense.status) || 'open',
  };
}

/** Out of a form that passed its checks. */
export function routeExpenseEditBody(draft: RouteExpenseEditDraft, expense: JsonRecord): JsonRecord {
  const booked = bookedLine(expense);
  const { qty, unitPrice } = readExpenseLine(draft);
  const status = draft.status.trim();
  return {
    ...payeeOf(expense),
    expense_type_id: draft.expense_type_id.trim(),
    item_number: qty,
    item_price: draft.item_price ? editedAmount(draft.item_price, booked.price) : unitPrice,
    total_amount: editedAmount(draft.amount, booked.total),
    // An emptied one too: left out, the old text would stay.
    description: draft.description.trim(),
    expense_date: draft.expense_date,
    ...(status && { status }),
  };
}

/** The whole record with another status; null when it lacks what the server asks for. It books no payment. */
export function expenseStatusBody(expense: JsonRecord, status: string): JsonRecord | null {
  const { qty, price, total } = bookedLine(expense);
  const type = firstFilledText(expense, TYPE_ID);
  if (!type || !total || !price) return null;
  return {
    ...payeeOf(expense),
    expense_type_id: type,
    item_number: qty,
    item_price: price,
    total_amount: total,
    description: fieldText(expense.description),
    expense_date: leadingDay(firstFilledText(expense, DATE)),
    status,
  };
}

/** Who was paid travels back as it was: a correction doesn't change it. */
function payeeOf(expense: JsonRecord): JsonRecord {
  const [supplier, account] = [readExpenseSupplierId(expense), readExpenseAccountId(expense)];
  return { ...(supplier && { supplier_id: supplier }), ...(account && { account_id: account }) };
}
