/*
 * Turns a stored expense into editable text and the corrected text back into a request body. The
 * amount travels as formatted text, and `expenseBody` formats the stored amount once more to find
 * out whether the user changed it, so both sides must use `amountText`. Check a draft with
 * `expenseDraftErrors` before building the body, which doesn't check the amount itself.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue, readableAmount } from '@/core/money/amounts';
import { formatWholeAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { leadingDay } from '@/core/time/leadingDay';
import { readExpenseAccountId, readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { pickAmount } from '@/reports/trucks/rowReaders';

/** What somebody corrects of an expense. */
export interface TruckExpenseDraft {
  readonly amount: string;
  readonly expense_date: string;
  readonly narration: string;
}

/** The form that stands open below an expense. What wasn't typed follows the expense. */
export type ExpenseForm =
  | { readonly kind: 'edit'; readonly typed: Partial<TruckExpenseDraft> }
  | { readonly kind: 'void'; readonly reason: string };

const TYPE_ID = fieldList('expense_type_id', 'expenseTypeId', 'expense_type.id', 'expenseType.id');
const ORDER_ID = fieldList('order_id', 'orderId');
const DATE = fieldList('expense_date', 'expenseDate', 'created_at');
const NARRATION = fieldList('narration', 'narrative', 'description', 'expense_description');
const DESCRIPTION = fieldList('description', 'narration', 'expense_name');
const QUANTITY = ['item_number', 'quantity', 'qty'];
const PRICE = ['item_price', 'unit_price'];

/**
 * A missing total is passed on as NaN, so that it isn't mistaken for a total of 0. The amount then
 * comes from `pickAmount`.
 */
function storedAmount(expense: JsonRecord): number {
  const total = amountValue(fieldText(expense.total_amount) || Number.NaN);
  return Number.isFinite(total) ? total : pickAmount(expense);
}

function amountText(expense: JsonRecord): string {
  // The field holds whole amounts only: 1500.4 is edited as 1500, and 0 leaves the field empty.
  const amount = Math.round(storedAmount(expense));
  return amount === 0 ? '' : formatWholeAmountTyping(String(amount));
}

export function expenseDraftOf(expense: JsonRecord): TruckExpenseDraft {
  return {
    amount: amountText(expense),
    expense_date: firstFilledText(expense, DATE).slice(0, 10),
    narration: firstFilledText(expense, NARRATION),
  };
}

export function readExpenseTypeId(expense: JsonRecord): string {
  return firstFilledText(expense, TYPE_ID);
}

export interface DraftErrors {
  readonly amount?: string;
  readonly expense_date?: string;
}

export function expenseDraftErrors({ amount, expense_date }: TruckExpenseDraft): DraftErrors {
  const day = expense_date.trim();
  // The negated comparison also catches NaN, which `amount < 0` would let through. An amount of 0
  // is accepted. An empty date is no error, because the body then keeps the expense's own date.
  return {
    ...(!(parseAmountInput(amount) >= 0) && { amount: 'Weka amount sahihi.' }),
    ...(day !== '' && leadingDay(day) !== day && { expense_date: 'Weka tarehe kama YYYY-MM-DD.' }),
  };
}

/** What was left alone goes back as it was booked; another amount changes the price, never the quantity. */
export function expenseBody(expense: JsonRecord, draft: TruckExpenseDraft): JsonRecord {
  const firstAbove = (names: readonly string[]) =>
    names.map((name) => readableAmount(expense[name])).find((amount) => amount > 0) ?? 0;
  // Comparing the texts keeps a stored 1500.4 intact when its displayed 1500 wasn't touched.
  // Parsing the field each time would round it.
  const isSameAmount = draft.amount === amountText(expense);
  const total = isSameAmount ? storedAmount(expense) : Math.round(parseAmountInput(draft.amount));
  // Names with an amount of zero or less are skipped, so a zero `item_number` doesn't hide a
  // filled `quantity`. The result is 0 if none has one.
  const quantity = firstAbove(QUANTITY);
  // A new total of 1000 for 3 items gives a price of 333. The total is still sent as 1000, so
  // price times quantity can differ from it slightly. Without a quantity the price equals the
  // total.
  const price = isSameAmount ? firstAbove(PRICE) : Math.round(total / (quantity || 1));
  const ids = {
    supplier_id: readExpenseSupplierId(expense),
    account_id: readExpenseAccountId(expense),
    order_id: firstFilledText(expense, ORDER_ID),
  };
  return {
    ...Object.fromEntries(Object.entries(ids).filter(([, id]) => id !== '')),
    expense_type_id: readExpenseTypeId(expense),
    ...(quantity > 0 && { item_number: quantity }),
    ...(price > 0 && { item_price: price }),
    total_amount: total,
    description: draft.narration.trim() || firstFilledText(expense, DESCRIPTION) || 'Expense',
    expense_date: draft.expense_date.trim() || firstFilledText(expense, DATE).slice(0, 10),
  };
}
