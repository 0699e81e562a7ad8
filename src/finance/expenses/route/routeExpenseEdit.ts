import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatEditableAmount } from '@/finance/treasury/movements/editableAmount';
import {
  buildExpenseCorrection,
  type ExpenseValues,
  hasDifferentAmounts,
} from '@/records/expenses/booking/buildExpenseCorrection';
import { readExpense } from '@/records/expenses/expense';
import { type ExpenseTypeOption, resolveExpenseTypeDisplayName } from '@/records/expenses/lists/expenseLabels';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import {
  type ExpenseLineTexts,
  parseExpenseLine,
  parseExpenseQty,
  patchExpenseDraftQtyPriceTotal,
  type RouteExpenseFields,
  validateRouteExpenseFields,
} from '../expenseLine';

const AMOUNT_FIELDS: ReadonlySet<string> = new Set(['item_number', 'item_price', 'amount']);

/** The fields of a route expense that can be corrected. */
export interface RouteExpenseEditDraft extends RouteExpenseFields {
  readonly description: string;
  readonly status: string;
}

export function buildRouteExpenseEditDraft(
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
    item_price: formatEditableAmount(unitPrice || (total ?? 0) / qty),
    amount: formatEditableAmount(total),
    expense_date: day,
    description: fieldText(expense.description),
    status: status || 'open',
  };
}

/** Amounts of older expenses don't always match, so check them only if one was changed. */
export function routeExpenseEditErrors(opened: RouteExpenseEditDraft, draft: RouteExpenseEditDraft): FieldErrors {
  const errors = Object.entries(validateRouteExpenseFields(draft));
  const isChecked = hasDifferentAmounts(parseRouteExpenseValues(opened), parseRouteExpenseValues(draft));
  return Object.fromEntries(errors.filter(([field]) => isChecked || !AMOUNT_FIELDS.has(field)));
}

/** Keeps a colleague's correction of amounts that the user hasn't changed. */
export function mergeExpenseLineWithLatest(
  opened: ExpenseLineTexts,
  { item_number, item_price, amount }: ExpenseLineTexts,
  latest: ExpenseLineTexts,
): ExpenseLineTexts {
  const [hasQuantity, hasPrice] = [item_number !== opened.item_number, item_price !== opened.item_price];
  if (hasQuantity && hasPrice) return { item_number, item_price, amount };
  if (hasQuantity) return patchExpenseDraftQtyPriceTotal(latest, 'item_number', item_number, true);
  if (hasPrice) return patchExpenseDraftQtyPriceTotal(latest, 'item_price', item_price, true);
  return patchExpenseDraftQtyPriceTotal(latest, 'amount', amount, true);
}

/** Only the changed fields. Call this if the form has no errors. */
export function buildRouteExpenseEditBody(opened: RouteExpenseEditDraft, draft: RouteExpenseEditDraft): JsonRecord {
  return buildExpenseCorrection(parseRouteExpenseValues(opened), parseRouteExpenseValues(draft));
}

export function parseRouteExpenseValues(draft: RouteExpenseEditDraft): ExpenseValues {
  const { unitPrice, amount } = parseExpenseLine(draft);
  return {
    typeId: draft.expense_type_id.trim(),
    // Always allow decimals, so that choosing another type doesn't change the quantity.
    quantity: parseExpenseQty(draft.item_number, true) ?? undefined,
    unitPrice: unitPrice ?? undefined,
    total: amount ?? undefined,
    description: draft.description.trim(),
    day: draft.expense_date,
    status: draft.status.trim(),
  };
}

/** Changes only the status, without recording a payment. Null if the expense has no type or no amount. */
export function buildExpenseStatusBody(expense: JsonRecord, status: string): JsonRecord | null {
  const { typeId, total } = readExpense(expense);
  return typeId && total ? buildExpenseCorrection({}, { status }) : null;
}
