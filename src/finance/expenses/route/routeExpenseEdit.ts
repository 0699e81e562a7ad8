import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { editableAmount } from '@/finance/treasury/movements/editedAmount';
import { type ExpenseValues, expenseCorrection } from '@/records/expenses/booking/expenseCorrection';
import { readExpense } from '@/records/expenses/expense';
import { type ExpenseTypeOption, resolveExpenseTypeDisplayName } from '@/records/expenses/lists/expenseLabels';

import { type RouteExpenseFields, readExpenseLine } from '../expenseLine';

/** What can be corrected of a route expense, as its form shows it. */
export interface RouteExpenseEditDraft extends RouteExpenseFields {
  readonly description: string;
  readonly status: string;
}

export function routeExpenseEditDraft(
  expense: JsonRecord,
  types?: readonly ExpenseTypeOption[],
): RouteExpenseEditDraft {
  const { typeId, routeId, quantity, unitPrice, total, day, status } = readExpense(expense);
  const qty = quantity || 1;
  return {
    route_id: routeId,
    expense_type_id: typeId,
    expense_type_query: typeId && resolveExpenseTypeDisplayName(expense, types),
    item_number: formatDecimalAmountTyping(String(qty), 3),
    item_price: editableAmount(unitPrice || (total ?? 0) / qty),
    amount: editableAmount(total),
    expense_date: day,
    description: fieldText(expense.description),
    status: status || 'open',
  };
}

/** Out of a form that passed its checks, and as it was when it was opened. */
export function routeExpenseEditBody(opened: RouteExpenseEditDraft, draft: RouteExpenseEditDraft): JsonRecord {
  return expenseCorrection(valuesOf(opened), valuesOf(draft));
}

function valuesOf(draft: RouteExpenseEditDraft): ExpenseValues {
  const { qty, unitPrice, amount } = readExpenseLine(draft);
  return {
    typeId: draft.expense_type_id.trim(),
    quantity: qty ?? undefined,
    unitPrice: unitPrice ?? undefined,
    total: amount ?? undefined,
    description: draft.description.trim(),
    day: draft.expense_date,
    status: draft.status.trim(),
  };
}

/** Another status, which books no payment; null for an expense that lacks its type or its amount. */
export function expenseStatusBody(expense: JsonRecord, status: string): JsonRecord | null {
  const { typeId, total } = readExpense(expense);
  return typeId && total ? expenseCorrection({}, { status }) : null;
}
