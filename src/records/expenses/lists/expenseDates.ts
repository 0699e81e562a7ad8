import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readExpenseDay } from '@/records/expenses/expense';
import { readFirstTimestamp } from '@/records/rowDates';
import { rowMatchesStatementRange } from '@/records/statementDays';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { readExpenseTypeLabel } from './expenseLabels';

const DATES = ['expense_date', 'date', 'created_at', 'updated_at'];

export function expenseRowTimeMs(expense: JsonRecord): number {
  return readFirstTimestamp(expense, DATES);
}

export function expenseRowInDateRange(expense: JsonRecord, from?: string | null, to?: string | null): boolean {
  return rowMatchesStatementRange(expense, DATES, from, to);
}

/** Names an expense that a payment had to leave out. */
export function supplierPaySkipLabel(expense: JsonRecord): string {
  const day = readExpenseDay(expense) || '—';
  return joinFilled([day, readExpenseTypeLabel(expense), readTruckNumber(expense)], ' · ');
}
