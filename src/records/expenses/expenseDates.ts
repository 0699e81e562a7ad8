import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import { firstTimeOf, formatDisplayDateOnly } from '../rowDates';
import { normalizeStatementYmd, rowMatchesStatementRange } from '../statementDays';
import { readTruckNumber } from '../trucks/truckNumber';
import { readExpenseTypeLabel } from './expenseLabels';

const DATES = ['expense_date', 'date', 'created_at', 'updated_at'];

export function expenseRowTimeMs(expense: JsonRecord): number {
  return firstTimeOf(expense, DATES);
}

export function expenseRowInDateRange(expense: JsonRecord, from?: string | null, to?: string | null): boolean {
  return rowMatchesStatementRange(expense, DATES, from, to);
}

/** The day of the cost itself, not of its record. */
export function expenseRowBusinessDateYmd(expense: JsonRecord): string | null {
  return normalizeStatementYmd(expense.expense_date) ?? normalizeStatementYmd(expense.date);
}

/** How a payment names an expense that it had to leave out. */
export function supplierPaySkipLabel(expense: JsonRecord): string {
  const day = expenseRowBusinessDateYmd(expense) ?? formatDisplayDateOnly(expense.created_at);
  return joinFilled([day, readExpenseTypeLabel(expense), readTruckNumber(expense)], ' · ');
}
