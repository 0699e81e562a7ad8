/*
 * Names expense lines and finds the fuel and border costs among them. Expenses carry their type,
 * text and supplier under many field names, so the readers go through lists of fields in order of
 * preference. The title built from these feeds the search for fuel words, and the facts found
 * there are kept per expense and reused by both totals.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText, joinFilled, prefixFields } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { truncateText } from '@/core/text/cutText';

import { sumAmounts } from './rowReaders';

const TYPE = fieldList(
  ...prefixFields('expense_type', ['type_name', 'name', 'label', 'title']),
  'expense_type_name',
  'type_name',
  'expense_type_label',
  'expenseTypeLabel',
  'expense_type',
);
const CATEGORY = fieldList(
  ...prefixFields('expense_type', ['type_description', 'category', 'category_name', 'description']),
  'expense_category',
  'expense_category_name',
  'category',
  'category_name',
);
const NAME = fieldList('expense_name', 'expenseName', 'name', 'expense_type_name');
const TITLE = fieldList('description', 'expense_name', 'expenseName', 'name');
const SUPPLIER = fieldList(
  ...prefixFields('supplier', ['supplier_name', 'name', 'company', 'company_name']),
  'supplier_name',
  'supplierName',
);
/** Other fields in which an expense may mention fuel. */
const FUEL_PLACES = [
  fieldList('description', 'expense_name', 'expenseName', 'name', 'narration'),
  fieldList('expense_type_name', 'type_name', 'expense_category', 'category_name', 'expense_type_label'),
  fieldList(
    ...prefixFields('expense_type', [
      'type_name',
      'name',
      'label',
      'type_description',
      'description',
      'category',
      'category_name',
    ]),
  ),
];
const SAME_CATEGORY = 'Jamii haina maelezo tofauti (tumia "Expense type")';

/**
 * The pattern is lower case without an `i` flag, so it must be given lower-case text. The word
 * boundaries keep "ago" from matching inside "cargo" and "super" inside "supervisor".
 */
const FUEL = /\b(diesel(\s*fuel)?|fuels?|mafuta|ago|gas\s*oil|petrol|pms|kerosene|super)\b/;
const BORDER = /\bborder\b/;
/** "1,500 L" means 1500 litres, and "1,5 L" one and a half. */
const LITRES = /(\d+(?:,\d{3}(?!\d))*(?:[.,]\d+)?)\s*(?:l|ltr|litres?|liters?)\b/i;
const GROUPED = /,\d{3}(?!\d)/;

export function expenseTypeLabel(expense: JsonRecord): string {
  return firstFilledText(expense, TYPE, looksLikeUuid);
}

export function expenseCategoryLabel(expense: JsonRecord): string {
  const category = firstFilledText(expense, CATEGORY);
  if (category) return category;
  const type = expenseTypeLabel(expense);
  const description = fieldText(expense.description);
  if (description && description !== (firstFilledText(expense, NAME) || type)) {
    // Up to 90 characters stay whole, and only from 91 on is the limit of 88 applied, so a text
    // isn't cut for the sake of one or two characters.
    return description.length > 90 ? truncateText(description, 88) : description;
  }
  return type && SAME_CATEGORY;
}

export function expenseLineTitle(expense: JsonRecord): string {
  return expenseTypeLabel(expense) || firstFilledText(expense, TITLE) || '—';
}

export function expenseSupplierName(expense: JsonRecord): string {
  return firstFilledText(expense, SUPPLIER);
}

export interface ExpenseLineTotals {
  readonly lineCount: number;
  readonly totalAmount: number;
}

export interface FuelTotals extends ExpenseLineTotals {
  readonly totalQty: number;
}

/** Calculated only once per expense, because several tables need these facts. */
export const readFuelDetails = memoizeByObject((expense: JsonRecord) => {
  // Each list adds only its first filled field. Type names have lists of their own, so that a
  // description such as "Trip 12" can't hide a type named "Diesel".
  const text = joinFilled(
    [expenseLineTitle(expense), ...FUEL_PLACES.map((places) => firstFilledText(expense, places))],
    ' ',
  ).toLowerCase();
  const isFuel = FUEL.test(text);
  return { isFuel, isBorder: BORDER.test(text), litres: isFuel ? dieselQtyFromExpense(expense) : 0 };
});

/**
 * Doesn't check that the expense is about fuel: an `item_number` of 3 gives 3 for tyres too, so
 * `readFuelDetails` tests `isFuel` before it calls this.
 */
export function dieselQtyFromExpense(expense: JsonRecord): number {
  const quantity = amountOrZero(expense.item_number);
  if (quantity > 0) return quantity;
  const texts = [firstFilledText(expense, TITLE), expenseLineTitle(expense), expenseTypeLabel(expense)];
  // "Diesel 1,500 L" captures "1,500", which is grouped, so the comma goes and the result is 1500;
  // "1,5 L" becomes "1.5". Without a match `digits` is empty, and `Number('')` is 0.
  const [, digits = ''] = LITRES.exec(texts.join(' ')) ?? [];
  return Number(GROUPED.test(digits) ? digits.replaceAll(',', '') : digits.replace(',', '.'));
}

export function aggregateDieselFromExpenses(expenses: readonly JsonRecord[]): FuelTotals {
  const lines = expenses.filter((expense) => readFuelDetails(expense).isFuel);
  return {
    lineCount: lines.length,
    totalAmount: sumAmounts(lines),
    totalQty: sumAmounts(lines, (expense) => readFuelDetails(expense).litres),
  };
}

/**
 * A line that mentions both fuel and a border counts here and in the fuel totals, so the two sums
 * can't be added up as separate costs.
 */
export function aggregateBorderFromExpenses(expenses: readonly JsonRecord[]): ExpenseLineTotals {
  const lines = expenses.filter((expense) => readFuelDetails(expense).isBorder);
  return { lineCount: lines.length, totalAmount: sumAmounts(lines) };
}
