import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue, readableAmount, roundedToCents } from '@/core/money/amounts';
import { formatDecimalAmountTyping, formatWholeAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { personalFxUsdFromTzs } from '@/core/money/exchange';
import { parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { leadingDay } from '@/core/time/leadingDay';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import {
  readExpenseAccountId,
  readExpenseAccountLabel,
  readExpenseSupplierId,
  readExpenseSupplierName,
} from '@/records/expenses/expensePayment';
import { readExpenseRowTypeName } from '@/records/expenses/expenseRows';

import { type FieldErrors, missingFields, NO_CHOICE } from '../forms/routeDraft';
import { usdBankExpensePayloadExtras, validateUsdBankExpenseFx } from './usdBankExpense';

type Rows = readonly JsonRecord[];

/** An expense of a route as somebody types it. */
export interface ExpenseDraft {
  readonly type: ListChoice;
  /** A supplier or an account, never both. */
  readonly supplier: ListChoice;
  readonly account: ListChoice;
  /** Shillings for one dollar, and the dollars that leave a dollar account. */
  readonly rate: string;
  readonly dollars: string;
  readonly date: string;
  readonly quantity: string;
  readonly price: string;
  readonly description: string;
}

export type ExpenseChange = Partial<ExpenseDraft>;

export const EMPTY_EXPENSE: ExpenseDraft = {
  type: NO_CHOICE,
  supplier: NO_CHOICE,
  account: NO_CHOICE,
  rate: '',
  dollars: '',
  date: '',
  quantity: '1',
  price: '',
  description: '',
};

const AMOUNTS_MISSING = 'Qty and valid amount are required.';
const TYPE_ID = fieldList('expense_type_id', 'expense_type.id', 'expenseType.id');
const DATE = fieldList('expense_date', 'date', 'created_at');
const QUANTITY = fieldList('item_number', 'quantity', 'qty');
const PRICE = fieldList('item_price', 'unit_price');
const RATE = fieldList('fx_tzs_per_usd', 'exchange_rate_tzs_per_usd');
const DOLLARS = fieldList('account_book_amount');
const DESCRIPTION = fieldList('description', 'expense_name');

export function expenseDraftOf(expense: JsonRecord): ExpenseDraft {
  const amount = (fields: typeof RATE) => storedAmountText(firstPresent(expense, fields));
  return {
    type: { id: firstPresentText(expense, TYPE_ID), label: readExpenseRowTypeName(expense) },
    supplier: { id: readExpenseSupplierId(expense), label: readExpenseSupplierName(expense) },
    account: { id: readExpenseAccountId(expense), label: readExpenseAccountLabel(expense) },
    rate: amount(RATE),
    dollars: amount(DOLLARS),
    date: leadingDay(firstPresent(expense, DATE)),
    quantity: amount(QUANTITY),
    price: amount(PRICE),
    description: firstPresentText(expense, DESCRIPTION),
  };
}

/** With all its decimals: litres that nobody touches go back as they came. */
function storedAmountText(value: unknown): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? formatDecimalAmountTyping(String(amount), -1) : text;
}

/** In shillings; 0 while it can't be told. */
export function expenseTotal({ quantity, price }: ExpenseDraft): number {
  return readableAmount(roundedToCents(parseAmountInput(quantity) * parseAmountInput(price)));
}

/** What else changes when quantity, price or rate is typed: the dollars follow the total in shillings. */
export function typedAmounts(draft: ExpenseDraft, typed: Partial<Record<'quantity' | 'price' | 'rate', string>>) {
  const change = {
    ...(typed.quantity !== undefined && { quantity: formatWholeAmountTyping(typed.quantity) }),
    ...(typed.price !== undefined && { price: formatWholeAmountTyping(typed.price) }),
    ...(typed.rate !== undefined && { rate: formatDecimalAmountTyping(typed.rate, 6) }),
  };
  const next = { ...draft, ...change };
  const dollars = personalFxUsdFromTzs(expenseTotal(next), parseFxTzsPerUsd(next.rate));
  return dollars ? { ...change, dollars } : change;
}

/** Supplier and account give way to each other. */
export function chosenSupplier(supplier: ListChoice): ExpenseChange {
  return supplier.id ? { supplier, account: NO_CHOICE } : { supplier };
}

export function chosenAccount(account: ListChoice): ExpenseChange {
  return account.id ? { account, supplier: NO_CHOICE } : { account };
}

/** In the order in which the form is checked. */
export function expenseDraftErrors(draft: ExpenseDraft, bankAccounts: Rows): FieldErrors {
  const { type, supplier, account, quantity, price } = draft;
  return {
    ...missingFields({
      type: [type.id, 'Expense type is required.'],
      date: [leadingDay(draft.date) === draft.date.trim() ? draft.date : '', 'Expense date is required.'],
    }),
    ...(!(parseAmountInput(quantity) > 0) && { quantity: AMOUNTS_MISSING }),
    ...(!(parseAmountInput(price) > 0) && { price: AMOUNTS_MISSING }),
    ...(supplier.id && account.id && { account: 'Choose either Supplier or Bank Account, not both.' }),
    ...validateUsdBankExpenseFx({ ...draft, accountId: account.id, bankAccounts }),
  };
}

/** `before` is the expense that is corrected: what it had and the form has no more is taken away. */
export function expenseBody(draft: ExpenseDraft, bankAccounts: Rows, before?: JsonRecord): JsonRecord {
  const { type, supplier, account } = draft;
  const description = draft.description.trim();
  const had = (read: (expense: JsonRecord) => string) => before !== undefined && read(before) !== '';
  return {
    ...((supplier.id || had(readExpenseSupplierId)) && { supplier_id: supplier.id || null }),
    ...((account.id || had(readExpenseAccountId)) && { account_id: account.id || null }),
    expense_type_id: type.id,
    item_number: parseAmountInput(draft.quantity),
    item_price: parseAmountInput(draft.price),
    total_amount: expenseTotal(draft),
    ...((description || had((expense) => firstPresentText(expense, DESCRIPTION))) && { description }),
    expense_date: draft.date.trim(),
    ...usdBankExpensePayloadExtras({ ...draft, accountId: account.id, bankAccounts }),
  };
}
