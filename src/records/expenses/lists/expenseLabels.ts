import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { readExpenseDay } from '@/records/expenses/expense';
import { readListedExpenseAmount } from '@/records/expenses/expenseBalance';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { readExpenseSupplierName } from '@/records/expenses/expensePayment';
import { formatRouteDates } from '@/records/routes/routePickOptions';
import { readOpenRouteGoReturnLabel } from '@/records/routes/routeTypes';
import { formatStoredAmount } from '@/records/rowAmounts';
import { readRouteFromToCorridor, readRouteRowDateRange } from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';

export interface ExpenseTypeOption {
  readonly id: string;
  readonly label: string;
}

const UNNAMED = 'Expense';
const NAME = fieldList('expense_name', 'description');
const TYPE_ID = fieldList('expense_type_id', 'expense_type');
const AMOUNT = fieldList('total_amount', 'amount', 'paid_amount');
const ORDER_NUMBER = fieldList('order_number', 'order.order_number', 'stock_order.order_number');
const OPTION_ID = fieldList('id');
const OPTION_NAME = fieldList('type_name', 'typeName', 'name');

/** For lists on screens. Exported tables have their own `readExpenseTypeLabel`, which also knows categories. */
export function readExpenseTypeLabel(expense: JsonRecord): string {
  return readExpenseRowTypeName(expense) || UNNAMED;
}

/** Also finds the name if the expense has only the id of its type. */
export function resolveExpenseTypeDisplayName(expense: JsonRecord, types: readonly ExpenseTypeOption[] = []): string {
  const name = readExpenseRowTypeName(expense);
  if (name) return name;
  const ids = fieldTexts(expense, TYPE_ID);
  return types.find(({ id }) => ids.includes(id))?.label.trim() || UNNAMED;
}

export function expenseListPrimaryLabel(expense: JsonRecord, types?: readonly ExpenseTypeOption[]): string {
  const name = firstFilledText(expense, NAME, looksLikeUuid);
  if (name) return name;
  const type = resolveExpenseTypeDisplayName(expense, types);
  return type === UNNAMED ? readExpenseSupplierName(expense) || readTruckNumber(expense) || UNNAMED : type;
}

export function expenseListDashboardSecondary(expense: JsonRecord, types?: readonly ExpenseTypeOption[]): string {
  const [supplier, truck] = [readExpenseSupplierName(expense), readTruckNumber(expense)];
  const facts = [
    `Type: ${resolveExpenseTypeDisplayName(expense, types)}`,
    supplier && `Supplier: ${supplier}`,
    truck && `Truck: ${truck}`,
    readExpenseDay(expense),
  ];
  return joinFilled(facts, ' · ');
}

/** The unpaid amount, or else the whole expense. Empty if both are missing. */
export function expenseListAmountLine(expense: JsonRecord): string {
  const amount = readListedExpenseAmount(expense);
  if (amount !== null && amount > 0) return formatMoney(amount);
  const text = formatStoredAmount(firstFilledText(expense, AMOUNT));
  return text && !text.startsWith('TZS ') ? `TZS ${text}` : text;
}

/** Such as "Dar → Kigali · GOING · 📅 2026-01-05 → ?". */
export function expenseListRouteContextLine(expense: JsonRecord): string {
  const route = { ...expense, ...nestedRecord(expense, 'route') };
  const days = formatRouteDates(readRouteRowDateRange(route));
  return joinFilled([readRouteFromToCorridor(route), readOpenRouteGoReturnLabel(route), days], ' · ');
}

export function readExpenseOrderNumber(expense: JsonRecord): string {
  return firstFilledText(expense, ORDER_NUMBER);
}

export function expenseTypeRowsToPickOptions(types: readonly JsonRecord[]): readonly ExpenseTypeOption[] {
  return types
    .map((type) => ({
      id: firstPresentText(type, OPTION_ID),
      label: firstFilledText(type, OPTION_NAME) || 'Expense type',
    }))
    .filter(({ id }) => id !== '');
}
