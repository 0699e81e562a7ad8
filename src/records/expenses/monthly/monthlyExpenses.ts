import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { readExpenseDay, readExpensePaid, readMonthlyExpenseTotal } from '@/records/expenses/expense';
import {
  readListedExpenseAmount,
  routeExpenseUnpaidBalanceTzs,
  unpaidExpenseNote,
} from '@/records/expenses/expenseBalance';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { formatDisplayDateOnly } from '@/records/rowDates';

/** Monthly costs of a truck, such as its insurance, don't belong to a trip. */
const PLATE = fieldList('registration_number', 'truck_registration_number', 'registrationNumber', 'id');
const DATE = fieldList('expense_date', 'expenseDate', 'date', 'month', 'created_at');

export function readMonthlyExpenseTruckPlate(expense: JsonRecord): string {
  return firstFilledText(expense, PLATE, looksLikeUuid) || 'Truck';
}

export function isMonthlyExpenseSupplierPayable(expense: JsonRecord): boolean {
  return readExpenseSupplierId(expense) !== '' && routeExpenseUnpaidBalanceTzs(expense) > 0;
}

/** The whole cost, or 0 if it's missing. */
export function monthlyIndirectAmount(expense: JsonRecord): number {
  return readMonthlyExpenseTotal(expense) ?? 0;
}

/** A date, or only a month. */
export function readMonthlyExpenseDate(expense: JsonRecord): string {
  return firstFilledText(expense, DATE);
}

/** The unpaid part, such as "2026-01-31 · TZS 60,000 unpaid", or else the whole cost. */
export function monthlyExpenseListSecondary(expense: JsonRecord): string {
  const amount = readListedExpenseAmount(expense) ?? 0;
  const day = formatDisplayDateOnly(readExpenseDay(expense), '');
  const money = amount > 0 && joinFilled([formatMoney(amount), unpaidExpenseNote(expense)], ' ');
  return joinFilled([day, money], ' · ');
}

export function readMonthlyExpensePaid(expense: JsonRecord): number {
  return amountOrZero(readExpensePaid(expense));
}
