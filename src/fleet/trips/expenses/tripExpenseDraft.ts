import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { filledFields } from '@/core/json/sentFields';
import { amountOrZero, roundToCents } from '@/core/money/amounts';
import { formatDecimalAmountTyping, formatWholeAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { personalFxUsdFromTzs } from '@/core/money/exchange';
import { parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { buildExpenseCorrection, type ExpenseValues } from '@/records/expenses/booking/buildExpenseCorrection';
import { readExpense } from '@/records/expenses/expense';

import { type FieldErrors, NO_CHOICE, validateRequiredFields } from '../forms/routeDraft';
import { parseUsdBankExpenseValues, validateUsdBankExpenseFx } from './usdBankExpense';

type Rows = readonly JsonRecord[];

export interface TripExpenseDraft {
  readonly type: ListChoice;
  /** Either a supplier or an account, never both. */
  readonly supplier: ListChoice;
  readonly account: ListChoice;
  /** Shillings for one dollar, and the amount in dollars that leaves a dollar account. */
  readonly rate: string;
  readonly dollars: string;
  readonly date: string;
  readonly quantity: string;
  readonly price: string;
  readonly description: string;
}

export type TripExpenseChange = Partial<TripExpenseDraft>;

export const EMPTY_TRIP_EXPENSE_DRAFT: TripExpenseDraft = {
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

export function buildTripExpenseDraft(expense: JsonRecord): TripExpenseDraft {
  const record = readExpense(expense);
  return {
    type: { id: record.typeId, label: record.typeName },
    supplier: { id: record.supplierId, label: record.supplierName },
    account: { id: record.accountId, label: record.accountLabel },
    rate: bookedAmountText(record.rate),
    dollars: bookedAmountText(record.accountDollars),
    date: record.day,
    quantity: bookedAmountText(record.quantity),
    price: bookedAmountText(record.unitPrice),
    description: record.description || fieldText(expense.expense_name),
  };
}

/** Keeps all decimals, so that an unchanged quantity is sent back as it was. */
function bookedAmountText(amount: number | null): string {
  return amount === null ? '' : formatDecimalAmountTyping(String(amount), -1);
}

/** In shillings; 0 until quantity and price are valid. */
export function expenseTotal({ quantity, price }: TripExpenseDraft): number {
  return amountOrZero(roundToCents(parseAmountInput(quantity) * parseAmountInput(price)));
}

/** Formats the typed fields, and works out the dollars from the new total in shillings. */
export function recalculateAmounts(
  draft: TripExpenseDraft,
  typed: Partial<Record<'quantity' | 'price' | 'rate', string>>,
) {
  const change = {
    ...(typed.quantity !== undefined && { quantity: formatWholeAmountTyping(typed.quantity) }),
    ...(typed.price !== undefined && { price: formatWholeAmountTyping(typed.price) }),
    ...(typed.rate !== undefined && { rate: formatDecimalAmountTyping(typed.rate, 6) }),
  };
  const next = { ...draft, ...change };
  const dollars = personalFxUsdFromTzs(expenseTotal(next), parseFxTzsPerUsd(next.rate));
  return dollars ? { ...change, dollars } : change;
}

/** Takes over a colleague's new quantity, price, payer and exchange rate, unless the user has changed them too. */
export function mergeLatestAmounts(
  opened: TripExpenseDraft,
  draft: TripExpenseDraft,
  latest: TripExpenseDraft,
): TripExpenseDraft {
  const quantity = draft.quantity === opened.quantity ? latest.quantity : draft.quantity;
  const price = draft.price === opened.price ? latest.price : draft.price;
  const hasOtherPayer = draft.account.id !== opened.account.id || draft.supplier.id !== opened.supplier.id;
  const { account, supplier } = hasOtherPayer ? draft : latest;
  const rate = draft.rate === opened.rate ? latest.rate : draft.rate;
  const next = { ...draft, quantity, price, account, supplier, rate };
  return { ...next, ...recalculateAmounts(next, {}) };
}

/** A supplier clears the account, and the other way round. */
export function buildTripExpenseSupplierChange(supplier: ListChoice): TripExpenseChange {
  return supplier.id ? { supplier, account: NO_CHOICE } : { supplier };
}

export function buildTripExpenseAccountChange(account: ListChoice): TripExpenseChange {
  return account.id ? { account, supplier: NO_CHOICE } : { account };
}

/**
 * Errors in the order in which the user is told. `opened` has the original values of a corrected expense: its quantity
 * and price are checked only if one was changed.
 */
export function validateTripExpenseDraft(
  draft: TripExpenseDraft,
  bankAccounts: Rows,
  opened?: TripExpenseDraft,
): FieldErrors {
  const { type, supplier, account, quantity, price } = draft;
  const isAmountChanged = quantity !== opened?.quantity || price !== opened.price;
  return {
    ...validateRequiredFields({
      type: [type.id, 'Expense type is required.'],
      date: [readIsoDay(draft.date) === draft.date.trim() ? draft.date : '', 'Expense date is required.'],
    }),
    ...(isAmountChanged && !(parseAmountInput(quantity) > 0) && { quantity: AMOUNTS_MISSING }),
    ...(isAmountChanged && !(parseAmountInput(price) > 0) && { price: AMOUNTS_MISSING }),
    ...(supplier.id && account.id && { account: 'Choose either Supplier or Bank Account, not both.' }),
    ...validateUsdBankExpenseFx({ ...draft, accountId: account.id, bankAccounts }),
  };
}

/** The fields to send. If `corrected` is given, only those that were changed. */
export function buildTripExpenseBody(draft: TripExpenseDraft, bankAccounts: Rows, corrected?: JsonRecord): JsonRecord {
  const values = buildTripExpenseValues(draft, bankAccounts);
  if (!corrected) return filledFields(buildExpenseCorrection({}, values));
  return buildExpenseCorrection(buildTripExpenseValues(buildTripExpenseDraft(corrected), bankAccounts), values);
}

export function buildTripExpenseValues(draft: TripExpenseDraft, bankAccounts: Rows): ExpenseValues {
  const { type, supplier, account, rate, dollars } = draft;
  return {
    typeId: type.id,
    supplierId: supplier.id,
    accountId: account.id,
    quantity: parseAmountInput(draft.quantity),
    unitPrice: parseAmountInput(draft.price),
    total: expenseTotal(draft),
    day: draft.date.trim(),
    description: draft.description.trim(),
    ...parseUsdBankExpenseValues({ rate, dollars, accountId: account.id, bankAccounts }),
  };
}
