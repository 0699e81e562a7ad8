import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatWholeAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { readIsoDay } from '@/core/time/readIsoDay';
import { buildExpenseCorrection, type ExpenseValues } from '@/records/expenses/booking/buildExpenseCorrection';
import { readExpense } from '@/records/expenses/expense';

export interface TruckExpenseDraft {
  readonly amount: string;
  readonly expense_date: string;
  readonly narration: string;
}

/** The open form below an expense. Only values that differ from `opened` are sent. */
export type TruckExpenseForm =
  | { readonly kind: 'edit'; readonly opened: JsonRecord; readonly draft: TruckExpenseDraft }
  | { readonly kind: 'void'; readonly reason: string };

const NARRATION = fieldList('narration', 'narrative');

export function buildTruckExpenseDraft(expense: JsonRecord): TruckExpenseDraft {
  const { total, day, description } = readExpense(expense);
  return {
    amount: total ? formatWholeAmountTyping(String(Math.round(total))) : '',
    expense_date: day,
    narration: firstFilledText(expense, NARRATION) || description,
  };
}

export interface TruckExpenseDraftErrors {
  readonly amount?: string;
  readonly expense_date?: string;
}

export function validateTruckExpenseDraft({ amount, expense_date }: TruckExpenseDraft): TruckExpenseDraftErrors {
  const day = expense_date.trim();
  return {
    ...(!(parseAmountInput(amount) >= 0) && { amount: 'Weka amount sahihi.' }),
    ...(day !== '' && readIsoDay(day) !== day && { expense_date: 'Andika tarehe hivi: 2026-12-31.' }),
  };
}

export function buildTruckExpenseBody(expense: JsonRecord, draft: TruckExpenseDraft): JsonRecord {
  return buildExpenseCorrection(buildTruckExpenseValues(expense), buildTruckExpenseValues(expense, draft));
}

/** A new amount changes the unit price, never the quantity. */
export function buildTruckExpenseValues(expense: JsonRecord, draft = buildTruckExpenseDraft(expense)): ExpenseValues {
  const { amount, expense_date, narration } = draft;
  const { quantity, day } = readExpense(expense);
  const total = Math.round(parseAmountInput(amount));
  return {
    quantity: quantity || undefined,
    unitPrice: Math.round(total / (quantity || 1)),
    total,
    day: expense_date.trim() || day,
    description: narration.trim(),
  };
}
